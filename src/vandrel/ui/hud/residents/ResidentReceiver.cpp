#include "vandrel/ui/hud/residents/ResidentReceiver.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/inThisCity.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/ui/hud/residents/QuizPopup.h"
#include "vandrel/ui/hud/residents/ResidentReceiverPopup.h"

#include <optional>
#include <utility>

namespace vandrel {
namespace {

using quarlo::events, quarlo::tr;

constinit const quarlo::Logger residentReceiverLog(ResidentReceiver::kClassName);

void showFoundBuildingPopup(const std::string& name, const Structure& home) {
    screens().showMessage({.title = tr("RESIDENT_RECEIVER_ADDEDFRIEND_TITLE", "Added Friend!"),
                           .text = format(tr("RESIDENT_RECEIVER_ADDEDFRIEND_DESC",
                                             "${name} now lives in ${structure} and is providing a boost for "
                                             "nearby revenues! Hooray!"),
                                          {{"name", name}, {"structure", home.getName()}}),
                           .buttons = {{.title = tr("RESIDENT_RECEIVER_ADDEDFRIEND_DONE", "Cool!")}}});
}

void showNotFoundBuildingPopup(const std::string& name) {
    screens().showMessage(
        {.title = tr("RESIDENT_RECEIVER_NORESIDENCES_TITLE", "No Residences"),
         .text = format(tr("RESIDENT_RECEIVER_NORESIDENCES_DESC",
                           "Your city sadly has no nice residence that is currently unoccupied. Please "
                           "upgrade a residence to find a place for ${name} to live in!"),
                        {{"name", name}}),
         .buttons = {{.title = tr("RESIDENT_RECEIVER_NORESIDENCES_DONE", "Alright..."),
                      .skin = Message::Style::red}}});
}

/// The invitation's sender may live here, too.
void addToMap(const Candidate& inviter) {
    const std::string name = senderProfile(inviter.record).name;
    const auto home = moveInInviter(inviter);
    home ? showFoundBuildingPopup(name, *home) : showNotFoundBuildingPopup(name);
}

void showReplyPopup(const std::string& name, bool isAlike) {
    const auto text =
        isAlike ? tr("RESIDENT_RECEIVER_REPLY_DESC_WIN",
                     "${name} has picked the same answer as you! You both got ${bonus} coins!")
                : tr("RESIDENT_RECEIVER_REPLY_DESC_LOSE",
                     "${name} has sadly not picked the same answer as you. You can still visit and chat with "
                     "${name}, though!");
    screens().showMessage({.title = tr("RESIDENT_RECEIVER_REPLY_TITLE", "Quiz finished!"),
                           .text = format(text, {{"name", name}, {"bonus", tables().misc.friendQuizBonus}}),
                           .buttons = {{.title = tr("RESIDENT_RECEIVER_REPLY_DONE", "Alright!")}}});
}

/// The sender's answer. A note that leads to no question is dropped.
std::optional<QuizAnswer> readInvitation(const Note& note) {
    auto answer = readQuizAnswer(note.content);
    if (!answer) residentReceiverLog.warn("An invitation with an unknown question or answer");
    if (answer && !friendMarks().wasAskedBy(note.senderId)) return answer;
    inbox().dismiss(note);
    return std::nullopt;
}

void showQuiz(const std::shared_ptr<const Note>& note, const QuizAnswer& answer, const Candidate& inviter) {
    const auto quiz = Screen::open<ResidentReceiverQuizPopup>(answer.question, senderProfile(inviter.record));
    quiz->onSelection = [note, answer, inviter, quiz = quiz.get()](const QuizAnswer& own) {
        sendByConfig("add_resident");
        quiz->hide();
        const bool isAlike = answerInvitation(*note, answer, own.answer);
        const auto result = Screen::open<ResidentReceiverPopup>(answer, isAlike, inviter.record);
        result->onAdd = [inviter] { addToMap(inviter); };
        sendByConfig("complete_quiz_recipient", {}, isAlike ? "match" : "mismatch");
    };
    quiz->onCancel = [note, quiz = quiz.get()] {
        quiz->hide();
        closeInvitation(*note);
    };
}

}  // namespace

void ResidentReceiver::start() { events().addEventHandler(*this, {NoteArrived::name}); }

void ResidentReceiver::handleEvent(const quarlo::Event& event) {
    const auto* arrived = event.as<NoteArrived>();
    if (!arrived || isGuesting()) return;
    if (arrived->note->type == Note::Types::AddedAsResident) receiveResident(arrived->note);
    if (arrived->note->type == Note::Types::AddedAsResidentReply) receiveResidentReply(arrived->note);
}

void ResidentReceiver::findSender(const NotePointer& note, std::function<void(const Candidate&)> then) {
    _lookup.find({note->senderId},
                 inThisCity([note, userId = note->senderId, then = std::move(then)](const auto& records) {
                     // A note whose sender isn't found comes again.
                     const auto found = records.find(userId);
                     if (found != records.end()) then({userId, found->second});
                 }));
}

void ResidentReceiver::receiveResident(const NotePointer& note) {
    if (!readInvitation(*note)) return;
    findSender(note, [note](const Candidate& inviter) {
        // By then the server may have other questions, and another note of the sender's may be answered.
        whenTownIsFree([note, inviter] {
            if (const auto answer = readInvitation(*note)) showQuiz(note, *answer, inviter);
        });
    });
}

void ResidentReceiver::receiveResidentReply(const NotePointer& note) {
    findSender(note, [note](const Candidate& invited) {
        const auto isAlike = hearQuizReply(*note);
        if (!isAlike) return residentReceiverLog.warn("An answer to no invitation, or a second one");
        if (*isAlike) events().fire(GameEvents::CORRECT_QUIZ_ANSWER);
        whenTownIsFree([name = senderProfile(invited.record).name, isAlike = *isAlike] {
            showReplyPopup(name, isAlike);
        });
    });
}

}  // namespace vandrel
