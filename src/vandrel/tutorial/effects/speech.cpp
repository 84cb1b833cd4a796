#include "vandrel/tutorial/effects/speech.h"

#include "pelk/Platform.h"
#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

#include <memory>
#include <utility>

namespace vandrel {
namespace {

class SpeechEffect : public StepEffect {
public:
    explicit SpeechEffect(std::shared_ptr<HelperLady> helper) : _helper(std::move(helper)) {}
    ~SpeechEffect() override { _helper->hide(); }
    SpeechEffect(const SpeechEffect&) = delete;
    SpeechEffect& operator=(const SpeechEffect&) = delete;

    void giveWay(bool mustWait) override {
        mustWait ? _helper->hide(HelperLady::OnlyHide::yes) : _helper->unHide();
    }

private:
    std::shared_ptr<HelperLady> _helper;
};

std::vector<HelperLine> chooseLines(const SpeechSettings& speech) {
    if (speech.chooser.empty()) return speech.bubble.lines;
    constexpr auto network = pelk::SocialNetwork::facebook;
    const pelk::Social& social = *pelk::platform().outside.social;
    if (speech.chooser == "remember_login" && social.isLoggedIn(network))
        getPlayer().setPermanentTrigger(PermanentTriggers::WAS_LOGGED_IN_TO_FACEBOOK);
    const bool knowsPlayer = speech.chooser == "by_remembered_login"
                                 ? hasTrigger(PermanentTriggers::WAS_LOGGED_IN_TO_FACEBOOK)
                                 : social.isLoggedIn(network);
    return knowsPlayer ? speech.linesWithLogin : speech.linesWithoutLogin;
}

}  // namespace

/// {"KEY": "What she says.", "mood": "cheering"}
static bool readValue(const Json& value, HelperLine& line) {
    if (!value.is_object()) return false;
    Json text = value;
    line.mood = pelk::readText(value, "mood").value_or("");
    text.erase("mood");
    return readValue(text, line.text);
}

void readFields(TableRow& row, BubbleSettings& bubble) {
    bool isSilent = false;
    row.read({{"rig", bubble.layout},
              {"strings", bubble.strings},
              {"no_helper_lady", isSilent},
              {"consequent_text", bubble.lines},
              {"close_popup_on_text_over", bubble.closesAfterLast},
              {"ftue_offset", bubble.offset},
              {"fireworks", bubble.fireworks},
              {"hide_on_parade", bubble.hidesDuringParade}});
    if (isSilent) bubble.layout.clear();
}

void readFields(TableRow& row, SpeechSettings& speech) {
    readFields(row, speech.bubble);
    row.read({{"config_adjuster", speech.chooser},
              {"facebook_consequent_text", speech.linesWithLogin},
              {"no_facebook_consequent_text", speech.linesWithoutLogin}});
}

StepEffectPointer speak(const SpeechSettings& settings, StepStage& stage) {
    BubbleSettings bubble = settings.bubble;
    bubble.lines = chooseLines(settings);
    show(bubble, *stage.helper);
    return std::make_unique<SpeechEffect>(stage.helper);
}

void show(const BubbleSettings& bubble, HelperLady& helper) {
    if (bubble.layout.empty()) return;
    HelperLady::Speech speech{.closePopupOnTextOver = bubble.closesAfterLast,
                              .offset = bubble.offset,
                              .fireworks = bubble.fireworks,
                              .hideOnParade = bubble.hidesDuringParade};
    for (const auto& [slot, text] : bubble.strings) speech.strings[slot] = localized(text);
    for (const HelperLine& line : bubble.lines) {
        speech.consequentText.push_back(localized(line.text));
        speech.moods.push_back(line.mood);
    }
    helper.show(bubble.layout, speech);
}

}  // namespace vandrel
