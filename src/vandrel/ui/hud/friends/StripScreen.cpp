#include "vandrel/ui/hud/friends/StripScreen.h"

#include "vandrel/ui/hud/friends/FriendsController.h"

namespace vandrel {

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
