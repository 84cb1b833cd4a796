#include "vandrel/ui/hud/residents/ResidentReceiverPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/residents/playerCard.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

LocalizedString story(const QuizAnswer& theirs, bool isAlike, const Profile& inviter) {
    const QuizTopic* topic = tables().social.friendQuiz.find(theirs.question);
    const auto text =
        isAlike ? tr("RESIDENT_RECEIVER_DESC_WIN",
                     "Congrats! You both picked \"${answer}\". You and ${name} got a ${bonus} coins "
                     "reward!\n\nWould you like to make ${name} a resident in your city as well?")
                : tr("RESIDENT_RECEIVER_DESC_LOSE",
                     "Aww! ${name} picked \"${answer}\"...\n\nWould you still like to make ${name} a "
                     "resident in your city as well?");
    return format(text, {{"answer", topic ? localized(topic->answers[theirs.answer]) : LocalizedString()},
                         {"name", inviter.name},
                         {"bonus", tables().misc.friendQuizBonus}});
}

UIDescription panelLayout(const LocalizedString& text, const Profile& inviter) {
    RigSettings look{
        .file = "ui/popups/popup_invited_quiz_results.json",
        .animations = {{"hide", "fade"}},
        .strings = {{"POPUP_TITLE", tr("RESIDENT_RECEIVER_TITLE", "You were chosen!")},
                    {"SUBTITLE", tr("RESIDENT_RECEIVER_SUBTITLE", "You got a residence")},
                    {"POPUP_QUIZ_DESCRIPTION", text},
                    {"BTN_OPTION1", tr("RESIDENT_RECEIVER_NOT_YET", "Not yet")},
                    {"BTN_OPTION2", tr("RESIDENT_RECEIVER_YES", "Yes")}},
        .offsets = {{"POPUP_QUIZ_DESCRIPTION", {0, 120}}},
        .textboxscale = {{"POPUP_QUIZ_DESCRIPTION", {0.6, 5}}},
        .highlighting = {closeButton(), pressable("btn"), pressableArea("btn2", {"btn2", "btn_additive2"})}};
    showPlayer(look, inviter);
    return popupPanel(std::move(look));
}

/// Who has no entry in a network, in every language.
const char* const NO_SOCIAL_DATA = "Anonymous";

}  // namespace

Profile senderProfile(const FriendRecord& record) {
    Profile profile = profileOf(record);
    if (findFacebook(record.socialInfo)) return profile;
    profile.name = NO_SOCIAL_DATA;
    profile.picture.clear();
    return profile;
}

ResidentReceiverPopup::ResidentReceiverPopup(const QuizAnswer& theirs, bool isAlike,
                                             const FriendRecord& inviter)
    : Screen({.name = "Resident Receiver Popup",
              .backdrop = Backdrop::big,
              .openSound = "",
              .closeSound = "",
              .children = {
                  panelLayout(story(theirs, isAlike, senderProfile(inviter)), senderProfile(inviter))}}) {
    view().addElement(std::make_shared<SoundInView>());
    onTap("btn", [this] { cancel(); });
    onTap("btn2", [this] {
        const auto keptAlive = shared_from_this();
        if (!isShowing()) return;
        hide();
        if (onAdd) onAdd();
    });
}

}  // namespace vandrel
