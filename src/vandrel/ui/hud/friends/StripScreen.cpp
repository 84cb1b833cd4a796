#include "vandrel/ui/hud/friends/StripScreen.h"

#include "vandrel/ui/hud/friends/ChatWindowController.h"
#include "vandrel/ui/hud/friends/FriendsController.h"

namespace vandrel {

void StripScreen::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    enter();
    // The strip shows the view and, with it, holds the whole screen.
    friendsController().getChatWindowController().raise({shared_from_this(), &view()});
}

void StripScreen::hide() {
    const auto keptAlive = shared_from_this();
    leave();
    ChatWindowController& strip = friendsController().getChatWindowController();
    if (strip.getRaised().get() == &view()) strip.lower();
}

}  // namespace vandrel
