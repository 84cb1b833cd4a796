#include "vandrel/ui/hud/pause/RedeemController.h"

#include "quarlo/rig/SlotTextBox.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/ui/GameScreensTest.h"

namespace vandrel {
namespace {

struct CodePopup : RedeemController {
    [[nodiscard]] std::string said(const char* color) const {
        const auto* text = panel().getTextBox(std::string("STATUS_") + color + "_COLOUR");
        return text ? text->getString() : "nothing";
    }
};

TEST_F(GameScreensTest, ACodeThatWasSentTwiceIsGoodAllTheSame) {
    write("ui/popups/popup_redeem_code.json",
          drawn({.texts = {{"STATUS_GREEN_COLOUR", {90, 20}}, {"STATUS_RED_COLOUR", {90, 20}}},
                 .animations = {"appear", "animation", "hide"}}));
    const auto popup = Screen::open<CodePopup>();
    runFrames(10);
    quarlo::events().fire(CodeAnswered{true, "5000 coins"});
    quarlo::events().fire(CodeAnswered{false, "You have used this code already."});
    EXPECT_EQ(popup->said("GREEN"), "5000 coins");
    EXPECT_EQ(popup->said("RED"), "");
}

}  // namespace
}  // namespace vandrel
