#include "support/Stage.h"

#include <SDL.h>

#include <cstdlib>
#include <memory>

namespace {

pelk::Window& windowOf(pelk::Size size) {
    // The driver is held for the whole run, so that what it keeps counts as its own, not as lost.
    static const bool hasDriver = setenv("SDL_VIDEODRIVER", "offscreen", 0) == 0 &&
                                  SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
    static std::unique_ptr<pelk::Window> window;
    if (!hasDriver || !window || window->size() != size) {
        window.reset();
        window = std::make_unique<pelk::Window>(pelk::WindowOptions{.size = size});
    }
    pelk::platform().device.screen = size;
    return *window;
}

}  // namespace

Stage::Stage(pelk::Size size) : window(windowOf(size)) {}

std::shared_ptr<const pelk::Viewport> Stage::viewport() const {
    return std::make_shared<pelk::Viewport>(pelk::Viewport{window.size(), window.size()});
}

pelk::Image Stage::draw(const std::vector<pelk::Layer*>& layers) {
    return platform.renderer.drawOnce(window.size(), layers, {0, 0, 0, 1});
}
