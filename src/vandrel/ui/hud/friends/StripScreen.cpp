#include "vandrel/ui/hud/friends/StripScreen.h"

#include "quarlo/system/Unpacker.h"
#include "vandrel/ui/base/hudLength.h"
#include "vandrel/ui/hud/friends/FriendsController.h"

namespace vandrel {

double heightOfStrip() { return hudLength(stripHeight) / quarlo::unpacker().multiplier(chatMethod); }

quarlo::UIDescription stripAwning(double from, double to) {
    const double tile = hudLength(128), begin = hudLength(leftOfAwning);
    return {.position = {from, quarlo::Anchor::bottom},
            .size = {to - from, hudLength(stripHeight)},
            .disabled = true,
            .image = quarlo::ImageSettings{.texture = "ui/market/market_submenu_tiled_bg.png",
                                           .uv = {(from - begin) / tile, 1, (to - begin) / tile, 0},
                                           .wrap = true}};
}

void StripScreen::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    enter();
    // The strip keeps the view, and through it this screen, alive.
    friendsController().getChatWindowController().raise({shared_from_this(), &view()}, takesBeside(),
                                                        itemOfStrip());
}

void StripScreen::hide() {
    const auto keptAlive = shared_from_this();
    leave();
    ChatWindowController& strip = friendsController().getChatWindowController();
    if (strip.getRaised().get() == &view()) strip.lower();
}

}  // namespace vandrel
