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

TEST_F(GameScreensTest, WhatWasSaidOfACodeGoesWithTheNextOne) {
    write("ui/popups/popup_redeem_code.json", drawn({.pictures = {{"input_code_clickable", {400, 100}}},
                                                     .texts = {{"STATUS_RED_COLOUR", {90, 20}}},
                                                     .animations = {"appear", "animation", "hide"}}));
    const auto popup = Screen::open<CodePopup>();
    runFrames(10);
    pelk::Keyboard& keyboard = stage.platform.keyboard;
    tap(200, 150);
    keyboard.typed("ABC");
    keyboard.returned();
    const std::string refusal = popup->said("RED");
    EXPECT_EQ(refusal, "Redeem code must be 6 chars in length");
    tap(200, 150);
    EXPECT_EQ(popup->said("RED"), refusal) << "still worth reading";
    keyboard.typed("A");
    EXPECT_EQ(popup->said("RED"), "");
}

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
