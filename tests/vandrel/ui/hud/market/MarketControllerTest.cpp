/*
 * Goes through the shop as a player does: opening it, moving and tapping cards, buying, and
 * placing what was bought. The fixture shows a real market over a test city with drawings that are
 * mostly empty. openShop leaves one large card, so that a tap hits it without a search. A tap on a
 * decoration hands over to the structure buyer, and giving up leads back to the shop.
 * ClubsBillboard adds a city whose builders are all busy, for the billboard that a new club has to
 * place.
 */
#include "vandrel/ui/hud/market/MarketController.h"

#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "support/SocketIoPeer.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/hud/clubs/ClubCreatePopup.h"
#include "vandrel/ui/hud/clubs/billboardPlacement.h"
#include "vandrel/ui/hud/friends/FriendsController.h"

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

// Makes makeRoads public for the constructor of the fixture.
struct Town : CityTest {
    using CityTest::makeRoads;
};

class MarketTest : public GameScreensTest {
protected:
    MarketTest() : GameScreensTest(readTables(), Town::makeRoads()) {
        for (const char* file : {"market/market_subcategory_item", "market/market_cancel",
                                 "market/market_item", "bubbles/building_confirm"}) {
            write("ui/" + std::string(file) + ".json", empty);
        }
        market.emplace(ui->getHudController().getLayer());
    }
    ~MarketTest() override { market.reset(); }

    /// With a single tree that everybody may buy, whose card fills the shop.
    void openShop() {
        // Must be written before the shop is shown, as it replaces the empty drawing. At 5000 by
        // 5000 the card lies under each tap, and the price gets a text box that can be read back.
        write("ui/market/market_item.json", drawn({.pictures = {{"market_shop_item", {5000, 5000}}},
                                                   .texts = {{"MARKET_ITEM_PRICE", {90, 20}}},
                                                   .animations = {"animation"},
                                                   .skins = {"normal_item"}}));
        tablesToChange().shops.shop["decorations"] = {"trees_1_decor"};
        // A level of zero is reached by everybody, and the coins below cover the price of 100.
        tablesToChange().structures.find("trees_1_decor")->minLevel = 0;
        wallet().addCoins(1e4);
        market->show();
        runFrames(30);
    }

    // Optional, so that the market can be built after its drawings are written.
    std::optional<MarketController> market;
};

TEST_F(MarketTest, WhoeverLacksGemsSeesTheShop) {
    std::string log;
    ui->getWindowController().push(std::make_shared<Page>("Information", log));
    ui->getHudController().neighbours.openTreasure();
    // The page writes a plus when it is shown and a minus when it is hidden.
    EXPECT_EQ(log, "+Information-Information") << "it would cover the shop";
    EXPECT_EQ(ui->getWindowController().getShown(), nullptr);
    EXPECT_TRUE(market->isActive());
}

TEST_F(MarketTest, LeadsFromThePacksBackToTheGems) {
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_MOVE_SCROLLER);
    // Four cards, so that the row can be moved.
    for (const char* id : {"a few", "some", "many", "too many"})
        tablesToChange().shops.packs.push_back({.id = id, .price = 5, .amount = 100, .enabled = true});
    const auto& openTreasure = ui->getHudController().neighbours.openTreasure;
    // Cards are registered under the id of what they sell, and the first one's place tells how far
    // the row has moved.
    const auto firstCard = [] { return quarlo::elementRegistry().find("a few")->getWorldPosition().x; };
    openTreasure();
    runFrames(10);
    const double atFirst = firstCard();
    // The finger goes 150 to the left. The check below asks for a third of it, as the cards
    // needn't follow exactly.
    for (const auto& [phase, x] : {std::pair{Touch::Type::down, 300.0}, std::pair{Touch::Type::move, 150.0},
                                   std::pair{Touch::Type::up, 150.0}}) {
        framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = {x, 280}});
        runFrames(10);
    }
    EXPECT_LT(firstCard(), atFirst - 50);
    // The shop is open already, so this call has to move the row back to its start.
    openTreasure();
    runFrames(60);
    EXPECT_NEAR(firstCard(), atFirst, 1);
}

TEST_F(MarketTest, ADoubleTapBuysOnce) {
    write("ui/market/market_item.json", drawn({.pictures = {{"market_shop_item", {5000, 5000}}},
                                               .animations = {"animation"},
                                               .skins = {"iap_item_currency_exchange"}}));
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_MOVE_SCROLLER);
    for (const char* id : {"a few", "some", "many", "too many"})
        tablesToChange().shops.packs.push_back({.id = id, .price = 5, .amount = 100, .enabled = true});
    wallet().addPremium(1000);
    ui->getHudController().neighbours.openTreasure();
    runFrames(30);

    // From one tap to the next pass heldFrames + pauseFrames frames. The leisurely double tap has
    // 18 at 1/60, or 0.3 seconds, and buys once; the two that are meant have 30, or 0.5 seconds,
    // and buy twice. The third impatient tap comes 0.6 seconds after the first but 0.3 after the
    // second, so the wait counts from the last tap, not from the purchase.
    struct Case {
        const char* name;
        double frame;  // in seconds
        int heldFrames, pauseFrames, taps, purchases;
        bool areCardsGliding = false;
    };
    constexpr double smooth = 1.0 / 60, slow = 1.0 / 15;
    const Case cases[] = {
        {"two taps in a moment", smooth, 2, 2, 2, 1},
        {"a leisurely double tap", smooth, 4, 14, 2, 1},
        {"three impatient taps", smooth, 4, 14, 3, 1},
        {"a slow phone", slow, 1, 3, 2, 1},
        {"a phone that halts, and hears both at once", 1, 1, 0, 2, 1},
        {"two that are meant", smooth, 5, 25, 2, 2},
        {"what stops under the finger was not chosen", smooth, 4, 10, 2, 0, true},
    };
    for (const Case& c : cases) {
        // Steps with the frame length of the case, where runFrames would use its own.
        const auto touch = [&](Touch::Type phase, double x, int frames) {
            framework.touchInputService.onTouch({.phase = phase, .position = {x, 280}});
            for (int i = 0; i < frames; ++i) stage.platform.step(c.frame);
        };
        if (c.areCardsGliding) {
            // Five moves from 320 to 200 set the row gliding, and it still does so five frames
            // after the release. The first tap then stops it, and the second comes too soon after
            // that to buy.
            touch(Touch::Type::down, 350, 1);
            for (double x = 320; x >= 200; x -= 30) touch(Touch::Type::move, x, 1);
            touch(Touch::Type::up, 200, 5);
        }
        const double gems = wallet().getPremium();
        for (int i = 0; i < c.taps; ++i) {
            touch(Touch::Type::down, 200, c.heldFrames);
            touch(Touch::Type::up, 200, c.pauseFrames);
        }
        // A pack costs 5 gems, so two purchases take 10.
        EXPECT_EQ(gems - wallet().getPremium(), 5 * c.purchases) << c.name;
        // Lets the cards come to rest and the wait run out, so that no case affects the next.
        runFrames(60);
    }
}

TEST_F(MarketTest, SellsNothingThatAFriendsCityWouldKeep) {
    int messages = 0;
    screens().showMessage = [&](const Message&) { ++messages; };
    // While the player visits a friend, a tap on the card brings a message instead of a purchase.
    // It leaves the shop open, so the same tap works once the player is home.
    getPlayer().setGuesting("friend");
    openShop();
    tap(200, 280);
    EXPECT_FALSE(getStructureBuyer().isBuying());
    EXPECT_EQ(messages, 1);
    getPlayer().setGuesting({});
    tap(200, 280);
    EXPECT_TRUE(getStructureBuyer().isBuying());
    EXPECT_EQ(messages, 1);
}

TEST_F(MarketTest, WhoeverGivesAPlacementUpIsBackInTheShopAlsoAfterARestart) {
    openShop();
    tap(200, 280);
    ASSERT_TRUE(getStructureBuyer().isBuying());
    market->getBuildController().abort();
    EXPECT_TRUE(market->isActive());
    // Seeing the shop is not enough: the recorded state has to name it too.
    EXPECT_EQ(actionState().state, ActionStates::ShopController);
}

TEST_F(MarketTest, AsksForWhatItsCardsSay) {
    openShop();
    // Gives an empty string when the card or its text is missing, so that the comparison fails
    // instead of the test crashing.
    const auto priceOnCard = [] {
        const auto card =
            std::dynamic_pointer_cast<quarlo::Rig>(quarlo::elementRegistry().find("trees_1_decor"));
        const auto* text = card ? card->getTextBox("MARKET_ITEM_PRICE") : nullptr;
        return text ? text->getString() : "";
    };
    EXPECT_EQ(priceOnCard(), "100");
    market->hide();
    // The price changes after the shop is shut and the city left. A card that kept its old text
    // would still say 100 below.
    quarlo::events().fire(LeavingCity());
    tablesToChange().structures.find("trees_1_decor")->price = 170;  // as the server has it by now
    market->show();
    runFrames(30);
    EXPECT_EQ(priceOnCard(), "170");
}

TEST_F(MarketTest, ACardIsLockedWheneverItsLevelIsTooHigh) {
    // The fixture has no drawing for the lock, which only this test needs.
    write("ui/market/market_item_locked.json", empty);
    openShop();
    // The server may change it while the game runs.
    for (const int minLevel : {9, 0, 9}) {
        market->hide();
        tablesToChange().structures.find("trees_1_decor")->minLevel = minLevel;
        market->show();
        runFrames(30);
        // The lock is an element within the card, so a card without elements is open.
        const bool isLocked = !quarlo::elementRegistry().find("trees_1_decor")->getElements().empty();
        EXPECT_EQ(isLocked, minLevel > 0);
    }
}

/// All builders are at work, and who wants one is offered that of the tree.
class ClubsBillboard : public MarketTest {
protected:
    ClubsBillboard() {
        for (const char* file : {"friends", "friends_friend_city"})
            write("ui/main_screen/" + std::string(file) + ".json", empty);
        friends = std::make_shared<FriendsController>(ui->getHudController());
        tree = StructureFactory(getMapController().getMap()).create("trees_1_decor");
        vandrel::city().addMapObject(tree, quarlo::Cell{-10, 40});
        // The tree has to be under construction to be the one whose builder is offered. The loop
        // after it takes whatever builders are left.
        tree->startConstructionTimer(600);
        while (crew().canUseBuilders()) crew().reserveBuilder();
        // Keeps the offer instead of showing it, so that a test can look at the cell and call then
        // as if the player had accepted.
        screens().offerBuilder = [&](quarlo::Cell construction, Then goOn) {
            offered = construction;
            then = goOn;
        };
    }

    std::shared_ptr<FriendsController> friends;
    std::shared_ptr<Structure> tree;
    std::optional<quarlo::Cell> offered;
    Then then;
};

TEST_F(ClubsBillboard, NeedsABuilder) {
    placeBillboard(1, PlacementMessages::toFound(), [](Billboard&) {});
    EXPECT_FALSE(getStructureBuyer().isBuying()) << "it couldn't be confirmed";
    ASSERT_EQ(offered, tree->getCellPos());
    // Goes on with the placement from where it stopped, without a second request.
    then();
    EXPECT_TRUE(getStructureBuyer().isBuying());
}

/// Buttons on a popup, each with its place from the middle, y up.
std::string buttons(const std::vector<std::pair<const char*, pelk::Vec2>>& places) {
    Drawing popup{.animations = {"idle", "animation"},
                  .skins = {"checkbox_off", "checkbox_on", "active", "inactive"}};
    // Each button is 200 by 60 around its place.
    for (const auto& [slot, place] : places) popup.pictures.push_back({slot, {200, 60}, place});
    return drawn(popup);
}

TEST_F(ClubsBillboard, WaitsForABuilderWithAllThatWasEntered) {
    // The first three places go into the drawings as well as into the taps, so both must change
    // together. textTab and words are where the popup itself puts the tab and the field, whose
    // drawings have their button in the middle.
    constexpr pelk::Vec2 next{0, -300}, name{-300, 0}, description{300, 0}, textTab{-524, -40},
        words{486, 18};
    const std::string popups = "ui/popups/popup_", step = popups + "create_a_club_step_";
    write(step + "1.json", buttons({{"next", next},
                                    {"enter_a_name_clickable", name},
                                    {"enter_a_description_clickable", description}}));
    // The button has another name in this step but the same place, so tapping next works in all
    // three.
    write(step + "2.json", buttons({{"upgrade", next}}));
    write(popups + "character_creation_tab.json", buttons({{"clickable", {}}}));
    write(step + "2_text.json", buttons({{"type_here_clickable", {}}}));
    write(step + "3.json", buttons({{"next", next}}));
    for (const char* file :
         {"ui/popups/user_mood_icon", "ui/general/spinner/spinner", "buildings/decor/billboards/billboards",
          "buildings/decor/billboards/billboards_overlay"})
        write(std::string(file) + ".json", empty);
    screens().showMessage = [](const Message&) {};
    // Logs the player in as soon as the game connects, then reads on until an empty line.
    const test::SocketIoPeer server([](const test::Line& line) {
        line.welcome();
        line.say(R"(42["loggedIn","{\"userData\":{\"userid\":\"me\",\"code\":\"c\"}}"])");
        while (!line.hear().empty()) continue;
    });
    framework.config.game.server.url = server.url();
    gameClient().connect();
    // As many as 60,000 short steps give the server's thread time, though just 6 seconds pass in
    // the game.
    for (int i = 0; i < 60'000 && !gameClient().isLoggedIn(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.platform.step(0.0001);
    }
    ASSERT_TRUE(gameClient().isLoggedIn());

    // Takes a place from the middle of the popup with y up, and turns it into one on the screen.
    const auto tapOn = [&](pelk::Vec2 place) {
        const quarlo::UIPosition onScreen = popupPlace(place.x, place.y);
        tap(onScreen.x.resolve(0, 0), onScreen.y.resolve(0, 0));
    };
    // The tap starts the input, and the return key ends it, so that the next tap reaches the popup
    // again.
    const auto type = [&](pelk::Vec2 field, const std::string& text) {
        tapOn(field);
        stage.platform.keyboard.typed(text);
        stage.platform.keyboard.returned();
    };
    ClubCreatePopup creation;
    creation.show();
    runFrames(10);
    type(name, "Snail Riders");
    type(description, "We are slow.");
    tapOn(next);
    tapOn(textTab);
    type(words, "SNAIL");
    tapOn(next);
    (void)takeScreens();
    // The third step would end in the placement, but no builder is free, so one is offered.
    tapOn(next);
    // Takes the offer out, so that an old one can't be mistaken for a new one.
    EXPECT_EQ(std::exchange(offered, {}), tree->getCellPos());
    (void)takeScreens();
    // Shown again, the popup must open at its last step with the entries kept, not at the first.
    creation.show();
    runFrames(10);
    EXPECT_EQ(takeScreens(), "Club Friends Popup ") << "who has declined goes on there";
    // Now a builder is free, and the same button leads to the placement with no further input.
    crew().releaseBuilder();
    tapOn(next);
    EXPECT_TRUE(getStructureBuyer().isBuying());
    gameClient().disconnect();
}

TEST_F(MarketTest, WhoeverGoesShoppingWhileAClubWaitsForItsBillboardHasThePanelsAgainAfterwards) {
    // The billboard is being placed before the shop opens.
    ASSERT_TRUE(market->getBuildController().startBuying("billboard_01", {}));
    openShop();
    EXPECT_TRUE(market->isActive());
    // Choosing a card doesn't replace the billboard. The shop closes and the placement that was
    // waiting goes on.
    tap(200, 280);
    EXPECT_EQ(getStructureBuyer().getStructure()->getId(), "billboard_01");
    EXPECT_FALSE(market->isActive());
}

TEST_F(MarketTest, APlacementGoesOnWhereItWas) {
    wallet().addCoins(1e4);
    // Builds the record that an interrupted placement leaves behind and tells whether the buyer
    // takes it up.
    const auto resume = [&](double x, double y) {
        market->openStructureBuyer(
            {.info = {{"structureId", "trees_1_decor"}, {"pos", {{"x", x}, {"y", y}}}}});
        return getStructureBuyer().isBuying();
    };
    // No cell of the map can lie this far out, so the number must be refused rather than turned
    // into a cell.
    EXPECT_FALSE(resume(1e300, 100)) << "the record is damaged";
    EXPECT_FALSE(resume(100, -500));
    // The position is worked out from the cell at which other tests place the same tree, so it is
    // one where the tree can stand.
    const auto [x, y] = getMapController().getMap().getGeometry().getWorldPosFromCell({-10, 40});
    EXPECT_TRUE(resume(x, y));
}

}  // namespace
}  // namespace vandrel
