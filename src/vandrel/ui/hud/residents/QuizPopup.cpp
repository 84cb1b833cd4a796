#include "vandrel/ui/hud/residents/QuizPopup.h"

#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/SoundInView.h"

#include <array>
#include <iterator>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

struct Button {
    const char *slot, *glow, *text;
};
constexpr std::array buttons = {Button{"btn", "btn_additive", "BTN_OPTION1"},
                                Button{"btn2", "btn_additive2", "BTN_OPTION2"},
                                Button{"btn3", "btn_additive3", "BTN_OPTION3"}};

std::string pickQuestion() {
    const auto& topics = tables().social.friendQuiz;
    const int last = static_cast<int>(topics.size()) - 1;
    return std::next(topics.begin(), randomSource().whole(0, last))->id;
}

/// With the other player's name and the prize.
LocalizedString fill(const LocalizedString& text, const Profile& other) {
    return format(text, {{"name", other.name}, {"bonus", tables().misc.friendQuizBonus}});
}

RigSettings invitingLook(const Profile& invited) {
    return {
        .file = "ui/popups/popup_invite_resident_quiz.json",
        .strings = {{"POPUP_TITLE", tr("RESIDENT_SELECTION_QUIZ_TITLE", "Match Quiz")},
                    {"SUBTITLE",
                     fill(tr("RESIDENT_SELECTION_QUIZ_SUBTITLE", "Chance to win ${bonus} coins!"), invited)},
                    {"QUIZ_DESCRIPTION",
                     fill(tr("RESIDENT_SELECTION_QUZ_INFO",
                             "If you and ${name} pick the same answer, you both will get a ${bonus} coins "
                             "prize. Good luck!"),
                          invited)}},
        .textboxscale = {{"QUIZ_DESCRIPTION", {0.3, 2}}, {"POPUP_TXT", {0.2, 2}}}};
}

RigSettings invitedLook(const Profile& inviter) {
    return {
        .file = "ui/popups/popup_invited_quiz.json",
        .strings = {{"POPUP_TITLE", tr("RESIDENT_RECEIVER_QUIZ_TITLE", "You were chosen!")},
                    {"SUBTITLE", tr("RESIDENT_RECEIVER_QUIZ_SUBTITLE", "You got a residence")},
                    {"POPUP_QUIZ_DESCRIPTION",
                     fill(tr("RESIDENT_RECEIVER_QUIZ_DESC",
                             "${name} picked you as a resident for his new house and now it's time for the "
                             "Quiz!"),
                          inviter)},
                    {"QUIZ_DESCRIPTION2",
                     fill(tr("RESIDENT_RECEIVER_QUIZ_INFO",
                             "${name} already answered this question. If you and ${name} pick the same "
                             "answer, you both will get a ${bonus} coins prize. Good luck!"),
                          inviter)}},
        .offsets = {{"QUIZ_DESCRIPTION2", {0, 30}},
                    {"POPUP_QUIZ_DESCRIPTION", {0, 30}},
                    {"POPUP_TXT", {0, -10}}},
        .textboxscale = {
            {"QUIZ_DESCRIPTION2", {0.3, 2}}, {"POPUP_QUIZ_DESCRIPTION", {0.2, 2}}, {"POPUP_TXT", {0.2, 2}}}};
}

UIDescription panelLayout(RigSettings look) {
    look.animations = {{"hide", "fade"}};
    look.highlighting = {closeButton()};
    for (const Button& button : buttons) {
        look.highlighting.push_back({.tappable = {button.slot},
                                     .highlight = {button.glow},
                                     .zoom = {button.slot, button.glow},
                                     .sound = {"click"}});
    }
    return popupPanel(std::move(look));
}

}  // namespace

QuizPopup::QuizPopup(std::string name, RigSettings look, std::string question)
    : Screen({.name = std::move(name),
              .backdrop = Backdrop::big,
              .openSound = "",
              .closeSound = "",
              .children = {panelLayout(std::move(look))}}) {
    view().addElement(std::make_shared<SoundInView>());
    const QuizTopic& topic = *tables().social.friendQuiz.find(question);
    panel().setString("POPUP_TXT", localized(topic.question));
    std::array<std::size_t, buttons.size()> order = {0, 1, 2};
    randomSource().shuffle(order);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        panel().setString(buttons[i].text, localized(topic.answers[order[i]]));
        onTap(buttons[i].slot, [this, answer = QuizAnswer{question, order[i]}] { select(answer); });
    }
}

void QuizPopup::select(const QuizAnswer& answer) {
    const auto keptAlive = shared_from_this();
    if (isShowing() && onSelection) onSelection(answer);
}

ResidentSelectionQuizPopup::ResidentSelectionQuizPopup(const Profile& invited)
    : QuizPopup("Resident Selection Quiz Popup", invitingLook(invited), pickQuestion()) {
    view().setId("quiz_container");
}

void ResidentSelectionQuizPopup::select(const QuizAnswer& answer) {
    if (isShowing()) events().fire(EVENTS::choice_selected);
    QuizPopup::select(answer);
}

ResidentReceiverQuizPopup::ResidentReceiverQuizPopup(const std::string& question, const Profile& inviter)
    : QuizPopup("Resident Receiver Quiz Popup", invitedLook(inviter), question) {}

}  // namespace vandrel
