#include "vandrel/ui/avatar/CharacterDesignerPopup.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/base/popupPlace.h"

namespace vandrel {
namespace {

class Clothes : public GameScreensTest {
protected:
    Clothes() {
        const std::string popups = "ui/popups/popup_character_creation";
        write(popups + ".json",
              drawn({.pictures = {{"save", {400, 112}, {-480, -310}}, {"cancel", {116, 116}, {688, 346}}},
                     .animations = {"appear", "idle", "hide", "switch_to_tab_1", "switch_to_tab_2",
                                    "switch_to_tab_3"}}));
        write(popups + "_tab.json", drawn({.pictures = {{"clickable", {340, 70}}}}));
        write(popups + "_icon.json",
              drawn({.pictures = {{"part_icon", {108, 108}}, {"part_clickable", {130, 130}}},
                     .animations = {"idle", "active", "inactive", "inactive_coins",
                                    "inactive_premium_currency"}}));
        write(popups + "_colour_button.json",
              drawn({.pictures = {{"colour", {46, 46}}, {"colour_clickable", {62, 60}}},
                     .animations = {"idle", "idle_selected"}}));
        write(popups + "_buy_clothes_button.json",
              drawn({.pictures = {{"colour_button_clickable", {130, 50}, {0, -42}}}}));
        write("peeps/avatar/avatar_attachments.json", drawn({.animations = {"idle_01", "idle_02"}}));
        tablesToChange().designer.prices = {{"top_02", {300, Currency::coins}},
                                            {"top_03", {5, Currency::gems}}};
        persona().setGender("female");
        getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_BOOK_BTN);
    }

    void open() {
        Screen::open<CharacterDesignerPopup>();
        runFrames(1);
        stage.platform.pictureReader.finish();
        runFrames(60);
    }
    void tapOn(double x, double y, int framesEach = 30) {
        const quarlo::UIPosition place = popupPlace(x, y);
        tap(place.x.resolve(0, 0), place.y.resolve(0, 0), framesEach);
    }
    void tapTop(int number) { tapOn(187 + 138 * (number - 1), 210); }
    void tapPriceOf(int number) { tapOn(187 + 138 * (number - 1), 194 - 42); }
    /// Its price comes under the finger.
    void doubleTapTop(int number) {
        for (int i = 0; i < 2; ++i) tapOn(187 + 138 * (number - 1), 194 - 30, 4);
    }
    void save() { tapOn(-480, -310); }
    void cancel() { tapOn(688, 346); }
    [[nodiscard]] std::string wornTop() { return persona().getAvatarConfig().parts["shirt"]; }
};

TEST_F(Clothes, AreWornOnceTheyAreOwnedAndSaved) {
    struct Case {
        const char* name;
        std::function<void()> act;
        const char* worn;
        double coins;  // that it costs
        bool isOwned = false;
    };
    const Case cases[] = {
        {"a free one, saved", [&] { tapTop(1), save(); }, "top_01", 0},
        {"tried on, but cancelled", [&] { tapTop(4), cancel(); }, "top_01", 0},
        {"tried on without paying, then saved", [&] { tapTop(4), tapTop(2), save(); }, "top_04", 0},
        {"a double tap only tries it on", [&] { doubleTapTop(2), cancel(); }, "top_04", 0},
        {"bought, but cancelled", [&] { tapTop(2), tapPriceOf(2), cancel(); }, "top_04", 300, true},
        {"bought before, now worn", [&] { tapTop(2), tapPriceOf(2), save(); }, "top_02", 0, true},
    };
    wallet().addCoins(1000);
    for (const Case& c : cases) {
        const double coins = wallet().getCoins();
        open();
        c.act();
        runFrames(30);
        EXPECT_FALSE(ui->getPopupController().isShowing()) << c.name;
        EXPECT_EQ(wornTop(), c.worn) << c.name;
        EXPECT_EQ(coins - wallet().getCoins(), c.coins) << c.name;
        EXPECT_EQ(persona().isPartUnlocked("top_02"), c.isOwned) << c.name;
    }
}

TEST_F(Clothes, AreWornWhenTheirCoinsHadToBeBought) {
    wallet().payCoins(wallet().getCoins());
    screens().offerCoins = [](double price, Then then, const Then&) {
        wallet().addCoins(price);
        then();
    };
    open();
    tapTop(2), tapPriceOf(2);
    EXPECT_FALSE(ui->getPopupController().isShowing()) << "there is no shop yet";
    EXPECT_FALSE(persona().isPartUnlocked("top_02"));

    getPlayer().setPermanentTrigger(PermanentTriggers::ALLOW_GO_TO_SHOP);
    open();
    tapTop(2), tapPriceOf(2), cancel();
    EXPECT_TRUE(persona().isPartUnlocked("top_02"));
    EXPECT_EQ(wallet().getCoins(), 0);
    EXPECT_EQ(wornTop(), "top_02");
}

TEST_F(Clothes, HidePricesUntilThePlayerEarnsSomething) {
    getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_BOOK_BTN, false);
    open();
    tapTop(2), save();
    EXPECT_EQ(wornTop(), "top_04") << "the second one without a price";
}

}  // namespace
}  // namespace vandrel
