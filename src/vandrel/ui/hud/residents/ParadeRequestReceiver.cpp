#include "vandrel/ui/hud/residents/ParadeRequestReceiver.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"

namespace vandrel {
namespace {

using quarlo::tr;

std::vector<Message::Button> BUTTON_LAYOUT(const std::shared_ptr<const Note>& note) {
    return {{.title = tr("VISIT_FRIEND_NOW", "Visit now"),
             .onPress =
                 [note] {
                     // Who doesn't get there is asked again.
                     visits().visitFriend(note->senderId, [note] { inbox().dismiss(*note); });
                 }},
            {.title = tr("VISIT_FRIEND_LATER", "Later"), .skin = Message::Style::red, .onPress = [note] {
                 inbox().dismiss(*note);
             }}};
}

void createPopup(const std::shared_ptr<const Note>& note, const std::string& name) {
    screens().showMessage(
        {.title = tr("PARADE_REQUEST", "Parade request!"),
         .text = format(tr("USER_REQUESTED_PARADE_CONTENT",
                           "${name} has requested a parade, do you want to visit him and help him out "
                           "now?"),
                        {{"name", name}}),
         .buttons = BUTTON_LAYOUT(note)});
}

}  // namespace

void ParadeRequestReceiver::start() {
    stop();
    quarlo::events().addEventHandler(*this, {NoteArrived::name});
}

void ParadeRequestReceiver::stop() { quarlo::events().removeEventHandler(*this); }

void ParadeRequestReceiver::handleEvent(const quarlo::Event& event) {
    const auto* arrived = event.as<NoteArrived>();
    if (!arrived || arrived->note->type != Note::Types::RequestParade) return;
    // Somebody who has just become a friend is known when the note comes again.
    if (const FriendRecord* sender = friendManager().getFriend(arrived->note->senderId))
        whenTownIsFree([note = arrived->note, name = profileOf(*sender).name] { createPopup(note, name); });
}

}  // namespace vandrel
