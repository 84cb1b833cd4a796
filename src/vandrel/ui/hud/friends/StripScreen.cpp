#include "vandrel/ui/hud/friends/StripScreen.h"

#include "quarlo/system/RenderService.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/friends/FriendsStrip.h"

#include <utility>

namespace vandrel {

std::vector<quarlo::UIDescription> beforeBlurredCity(std::vector<quarlo::UIDescription> window) {
    quarlo::UIDescription veil = screenTint();
    veil.depth = stripWindowDepth - 50;
    window.push_back(std::move(veil));
    window.push_back({.size = quarlo::renderService().getWindowSize(),
                      .blur = true,
                      .image = quarlo::ImageSettings{.texture = "mask.png"}});
    return window;
}

void StripScreen::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    enter();
    // The strip keeps the view, and through it this screen, alive.
    friendsController().getStrip().raise({shared_from_this(), &view()}, ignoresTapsBeside());
}

void StripScreen::hide() {
    const auto keptAlive = shared_from_this();
    leave();
    FriendsStrip& strip = friendsController().getStrip();
    if (strip.getRaised().get() == &view()) strip.lower();
}

}  // namespace vandrel
