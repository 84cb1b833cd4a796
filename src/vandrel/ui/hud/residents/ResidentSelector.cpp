#include "vandrel/ui/hud/residents/ResidentSelector.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/friends/movingIn.h"
#include "vandrel/game/map/bubbles/DecayBubble.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/residentFriends.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/ui/hud/residents/QuizPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelectionFriendPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelectionPopup.h"

namespace vandrel {
namespace {

using quarlo::Cell, quarlo::events, quarlo::tr;

/// nullptr if meanwhile an upgrade has put another building there or somebody has moved in.
std::shared_ptr<Structure> freeHomeAt(Cell cell) {
    const auto structure = city().structureAt(cell);
    return structure && isFreeHome(*structure) ? structure : nullptr;
}

bool canShowQuiz() { return hasTrigger(PermanentTriggers::CAN_SHOW_QUIZ); }

void showQuizFinish(const Structure& home, const Candidate& resident) {
    screens().showMessage(
        {.title = tr("QUIZ_FINISH_POPUP_TITLE", "Congratulations!"),
         .text =
             format(tr("QUIZ_FINISH_POPUP_DESC",
                       "${name} will now live in your new ${structure} and is going to provide a boost to "
                       "nearby Venues!"),
                    {{"name", profileOf(resident.record).name}, {"structure", home.getName()}}),
         .buttons = {{.title = tr("QUIZ_FINISH_POPUP_OK", "Alright!"),
                      .onPress = [] { events().fire(ResidentSelector::EVENTS::QuizFinished); }}}});
}

void showQuiz(Cell cell, const Candidate& stranger) {
    const auto quiz = Screen::open<ResidentSelectionQuizPopup>(profileOf(stranger.record));
    quiz->onSelection = [cell, stranger, quiz = quiz.get()](const QuizAnswer& answer) {
        quiz->hide();
        const auto home = freeHomeAt(cell);
        if (!home) return;
        inviteStranger(*home, stranger, answer);
        showQuizFinish(*home, stranger);
        events().fire(GameEvents::ADD_FRIEND);
        postStoryByConfig("invite_resident");
        sendByConfig("complete_quiz_sender");
        sendByConfig("add_resident", {}, "resident");
    };
}

void showResidentSelection(Cell cell) {
    const auto picker = Screen::open<ResidentSelectionPopup>();
    picker->onSelection = [cell](const Candidate& stranger) {
        events().fire(GameEvents::ADD_STRANGER);
        const bool isAsked = canShowQuiz() && tables().social.friendQuiz.size() > 0 &&
                             !friendMarks().wasPlayerInvited(stranger.userId);
        if (isAsked) {
            showQuiz(cell, stranger);
        } else if (const auto home = freeHomeAt(cell)) {
            moveInStranger(*home, stranger);
        }
    };
}

void showFriendSelection(Cell cell, const std::vector<std::string>& userIds) {
    const auto picker = Screen::open<ResidentSelectionFriendPopup>(userIds);
    picker->onSelection = [cell](const Candidate& resident) {
        const auto home = freeHomeAt(cell);
        if (!home) return;
        home->getResident().setFriend(resident.userId, resident.record);
        events().fire(WorthSaving());
        showQuizFinish(*home, resident);
        events().fire(GameEvents::ADD_FRIEND);
        sendByConfig("add_resident", {}, "friend");
    };
    picker->onCancel = [cell, picker = picker.get()] {
        picker->hide();
        showResidentSelection(cell);
    };
}

}  // namespace

void ResidentSelector::selectResident(const std::shared_ptr<Structure>& structure, Force force) {
    if (!isFreeHome(*structure)) return;
    if (dynamic_cast<const Building&>(*structure).isDecaying()) return DecayBubble::showPopup();
    events().fire(EVENTS::FriendInviteSelection);
    const std::vector<std::string> friends = getResidentFriends().unoccupied;
    if (!friends.empty() && canShowQuiz()) {
        showFriendSelection(structure->getCellPos(), friends);
    } else if (force == Force::yes || hasTrigger(PermanentTriggers::INSTANT_RESIDENT_SELECTION)) {
        showResidentSelection(structure->getCellPos());
    }
}

}  // namespace vandrel
