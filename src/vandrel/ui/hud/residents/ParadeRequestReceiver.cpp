#include "vandrel/ui/hud/residents/ParadeRequestReceiver.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/Profile.h"

#include <utility>

namespace vandrel {
namespace {

using quarlo::tr;

void ask(const std::shared_ptr<const Note>& note, const std::string& name) {
    screens().showMessage(
        {.title = tr("PARADE_REQUEST", "Parade request!"),
         .text = format(tr("USER_REQUESTED_PARADE_CONTENT",
                           "${name} has requested a parade, do you want to visit and help out now?"),
                        {{"name", name}}),
         .buttons = {{.title = tr("VISIT_FRIEND_NOW", "Visit now"),
                      .onPress =
                          [note] {
                              inbox().dismiss(*note);
                              visits().visitFriend(note->senderId);
                          }},
                     {.title = tr("VISIT_FRIEND_LATER", "Later"),
                      .skin = Message::Style::red,
                      .onPress = [note] { inbox().dismiss(*note); }}}});
}

}  // namespace

ParadeRequestReceiver::ParadeRequestReceiver() {
    quarlo::events().addEventHandler(*this, {NoteArrived::name, FriendManager::FRIENDS_REFRESH});
}

void ParadeRequestReceiver::handleEvent(const quarlo::Event& event) {
    if (event == FriendManager::FRIENDS_REFRESH && std::exchange(_awaitsFriends, false)) inbox().fetch();
    const auto* arrived = event.as<NoteArrived>();
    if (!arrived || arrived->note->type != Note::Types::RequestParade) return;
    const std::string& senderId = arrived->note->senderId;
    // Whoever has had a parade since they wrote would have to refuse the next one.
    if (!friendMarks().canLaunchGuestParade(senderId).allowed) return inbox().dismiss(*arrived->note);
    const FriendRecord* sender = friendManager().getFriend(senderId);
    if (sender) return ask(arrived->note, profileOf(*sender).name);
    // Somebody who became a friend a moment ago is known when the note comes again.
    if (!_awaitsFriends && _strangers.contains(senderId)) return inbox().dismiss(*arrived->note);
    _strangers.insert(senderId);
    _awaitsFriends = true;
    friendManager().refreshFriends();
}

}  // namespace vandrel
