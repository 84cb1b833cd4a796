#include "vandrel/ui/hud/clubs/StripDoors.h"

#include "vandrel/game/friends/Chats.h"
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
    quarlo::events().addEventHandler(*this, {ReceivedChatMessage::name});
}

void StripDoors::handleEvent(const quarlo::Event& event) {
    const auto* received = event.as<ReceivedChatMessage>();
    if (received && received->invitation) showInvitation(*received->invitation);
}

}  // namespace vandrel
