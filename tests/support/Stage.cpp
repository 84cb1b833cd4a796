#include "support/Stage.h"

#include <SDL.h>

#include <cstdlib>

namespace {

// Held for the whole run: each window starts faster, and what the driver keeps counts as its own, not as lost.
void loadGraphicsDriver() {
    static const bool loaded = [] {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
    }();
    (void)loaded;
}

pelk::WindowOptions optionsFor(pelk::Size size) {
    loadGraphicsDriver();
    return {.title = "Stage", .size = size};
}

}  // namespace

Stage::Stage(pelk::Size size) : window(optionsFor(size)) {}

std::shared_ptr<const pelk::Viewport> Stage::viewport() const {
    return std::make_shared<pelk::Viewport>(pelk::Viewport{window.size(), window.size()});
}

pelk::Image Stage::draw(const std::vector<pelk::Layer*>& layers) {
    return platform.renderer.drawOnce(window.size(), layers, {0, 0, 0, 1});
}
