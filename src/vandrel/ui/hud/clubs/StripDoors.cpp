#include "vandrel/ui/hud/clubs/StripDoors.h"

#include "vandrel/game/clubs/ReceivedInvitations.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"
#include "vandrel/ui/hud/friends/FriendChat.h"

#include <string>

namespace vandrel {

StripDoors::StripDoors(ChatWindowController& strip) {
    strip.doors = {.openChat = [](const std::string& friendId) { Screen::open<FriendChat>(friendId); },
                   .openClubChat = openClubChat,
                   .openClubs = openClubList,
                   .createClub = [this] { _creation.isShowing() ? _creation.hide() : _creation.show(); }};
    quarlo::events().addEventHandler(*this, {AcceptedInvitation::name});
}

void StripDoors::handleEvent(const quarlo::Event& event) {
    const auto* accepted = event.as<AcceptedInvitation>();
    if (accepted) joinClub(accepted->clubId);
}

}  // namespace vandrel
