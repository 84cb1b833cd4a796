#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/floatTrade.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/HelperLady.h"
#include "vandrel/ui/hud/floats/FlotillaDesigner.h"
#include "vandrel/ui/hud/floats/FlotillaLineUp.h"
#include "vandrel/ui/hud/floats/FlotillaShopScrollAdapter.h"
#include "vandrel/ui/hud/residents/ParadeRequestReceiver.h"

namespace vandrel {
namespace {

/// What a player owns beyond the floats that ride in the next parade.
class FloatsToCome : public GameScreensTest {
protected:
    FloatsToCome() {
        write("ui/parade/flotilla_management/your_flotilla/your_flotilla_item.json", empty);
        for (const char* file : {"flotilla_shop_item", "flotilla_shop_item_building", "your_keys_item"}) {
            write(std::string("ui/parade/flotilla_management/your_flotilla/") + file + ".json", empty);
        }
        write("ui/popups/popup_not_enough_gems.json", empty);
    }

    struct Store : FlotillaDesigner {
        using FlotillaDesigner::FlotillaDesigner, FlotillaDesigner::view;
    };
    std::shared_ptr<Store> openStore() {
        for (const char* file : {"flotilla_main_buttons", "float_store_title", "float_store_text",
                                 "your_flotilla_title", "float_store_tab_active", "flotilla_shop_item_locked",
                                 "flotilla_shop_item_locked_by_building"}) {
            write(std::string("ui/parade/flotilla_management/your_flotilla/") + file + ".json", empty);
        }
        return Screen::open<Store>(std::nullopt, FlotillaDesigner::TABS::Rides, [](auto) {});
    }
};

TEST_F(FloatsToCome, HaveAPlaceAsSoonAsItIsPaid) {
    const auto layer = framework.renderService.createLayer();
    framework.renderService.setLayers({layer});
    quarlo::UIDescription layout = FlotillaLineUp::layout();
    layout.size = {400, 100};
    const auto row = quarlo::UIFactory(layer).createUI<quarlo::Scroll>(layout);
    row->show();
    int changes = 0;
    FlotillaLineUp lineUp(row, [&] { ++changes; });

    SectionInventory& inventory = sectionInventory();
    const int price = inventory.getPriceForNextFloatUnlock();
    const int places = inventory.getUnlockedFloatCount();
    ASSERT_GT(price, 0);

    struct Case {
        const char* name;
        int gems, gemsLeft, placesMore;
    };
    const Case cases[] = {
        {"too few gems buy nothing", price - 1, price - 1, 0},
        {"the gems are there", price + 3, 3, 1},
    };
    for (const Case& c : cases) {
        wallet().payPremium(wallet().getPremium());
        wallet().addPremium(c.gems);
        lineUp.refresh();
        lineUp.buyPlace();
        EXPECT_EQ(wallet().getPremium(), c.gemsLeft) << c.name;
        EXPECT_EQ(inventory.getUnlockedFloatCount(), places + c.placesMore) << c.name;
        EXPECT_EQ(changes, c.placesMore) << c.name;
    }
}

TEST_F(FloatsToCome, AreHurriedOneByOne) {
    const std::string folder = "ui/parade/flotilla_management/your_flotilla/";
    write(folder + "flotilla_shop_item.json",
          drawn({.pictures = {{"float_item_bg", {100, 100}, {50, -50}}}, .animations = {"inventory"}}));
    const auto layer = framework.renderService.createLayer();
    framework.renderService.setLayers({layer});
    const auto shelf = quarlo::UIFactory(layer).createUI<quarlo::Scroll>(
        {.size = {4000, 600}, .scroll = quarlo::ScrollSettings{}});
    shelf->show();

    SectionInventory inventory;
    const auto first = inventory.addItem("bikers_1");
    const auto second = inventory.addItem("bikers_1");
    first->startConstructionTimer(100);
    second->startConstructionTimer(50);
    std::vector<SectionInventory::Item> owned{second, first};
    std::string done;
    std::shared_ptr<FlotillaShopScrollAdapter> cards;
    const auto note = [&](const char* deed, const SectionInventory::Item& item) {
        done += deed + std::string(item == first ? " first" : " second");
        cards->setElements(owned);
    };
    cards = std::make_shared<FlotillaShopScrollAdapter>(
        FlotillaShopScrollAdapter::Actions{.useOwned =
                                               [&](const SectionInventory::Item& item) {
                                                   std::erase(owned, item);  // it joins the parade
                                                   note("use", item);
                                               },
                                           .hurry =
                                               [&](const SectionInventory::Item& item) {
                                                   item->completeConstruction();
                                                   note("hurry", item);
                                               }});
    shelf->setAdapter(cards);
    cards->setElements(owned);
    runFrames(2);

    const auto tap = [&](bool isQuick = false) {
        const auto card = std::static_pointer_cast<quarlo::Rig>(cards->findElement(0));
        const pelk::Vec2 middle = card->getPropBySlot("float_item_bg")->getWorldLoc();
        const auto touch = std::make_shared<Touch>(0, layer->worldToWnd(middle));
        touch->repeatsTap = isQuick;
        for (const Touch::Type phase : {Touch::Type::down, Touch::Type::up}) {
            touch->update({.phase = phase, .position = touch->getScreenPosition()});
            touch->setHandled(false);
            card->handleTouch(touch);
        }
        return std::exchange(done, "");
    };
    const auto dragOut = [&] {
        cards->dragOut(*cards->findElement(0));
        return std::exchange(done, "");
    };
    EXPECT_EQ(tap(), "hurry first") << "what takes longest stands in front";
    EXPECT_EQ(tap(), "") << "the next one has only just moved there";
    runFrames(45);
    EXPECT_EQ(tap(), "") << "whoever goes on tapping hasn't seen it yet";
    runFrames(20);
    EXPECT_EQ(dragOut(), "") << "who drags it to the parade hasn't asked to pay";
    EXPECT_EQ(tap(true), "") << "a double tap pays once";
    EXPECT_EQ(tap(), "hurry second") << "now the player means it";
    EXPECT_EQ(dragOut(), "use second") << "a float that is ready costs nothing";
    EXPECT_EQ(tap(true), "use first") << "so that one may be quick";
}

TEST_F(FloatsToCome, LeaveTheStoreWhereItIs) {
    const auto store = openStore();
    const auto shelf = store->view().getElementById<quarlo::Scroll>("shop_scroll");
    runFrames(2);
    shelf->scrollToPosition(200);
    ASSERT_EQ(shelf->getScrollPosition(), 200);

    const auto item = sectionInventory().addItem("bikers_1");
    item->startConstructionTimer(5);
    item->completeConstruction();
    runFrames(2);
    EXPECT_EQ(shelf->getScrollPosition(), 200) << "while the player looks at others, one gets ready";

    sectionInventory().addItem("steam_organ_1")->startConstructionTimer(50);
    store->setTab(FlotillaDesigner::TABS::Inventory);
    runFrames(2);
    ASSERT_FALSE(shelf->getElements().empty());
    EXPECT_EQ(shelf->getElements().front()->getId(), "bikers_1") << "a newer game has sold the other one";

    for (int i = 0; i < 20; ++i) sectionInventory().addItem("bikers_1");
    store->setSections({});
    const auto row = store->view().getElementById<quarlo::Scroll>("flotilla_scroll");
    for (const auto& strip : {shelf, row}) {
        strip->scrollToPosition(150);
        ASSERT_EQ(strip->getScrollPosition(), 150);
    }
    store->setSections({item});
    EXPECT_EQ(shelf->getScrollPosition(), 150) << "one from there joins the parade";
    EXPECT_EQ(row->getScrollPosition(), 150) << "and is seen where it has gone";
    store->hide();
}

TEST_F(FloatsToCome, LoseTheirLockWithTheBuildingThatTheyWaitedFor) {
    tablesToChange().shops.flotillaShop[FlotillaDesigner::TABS::Rides] = {"bikers_1"};
    tablesToChange().floats.find("bikers_1")->requiredTech = {"small_cafe_2_1"};
    const auto store = openStore();
    runFrames(2);
    const auto isLocked = [&] {
        return store->view().getElementById("flotilla_shop_item_locked_by_building") != nullptr;
    };
    EXPECT_TRUE(isLocked());
    techTree().addBuilt("small_cafe_2_1");
    runFrames(2);
    EXPECT_FALSE(isLocked());
    store->hide();
}

TEST_F(FloatsToCome, DontStartWithoutStaminaAndSaySo) {
    for (const char* file : {"popup_nw", "button_nw"})
        write("ui/ftue/ftue_" + std::string(file) + ".json", empty);
    int messages = 0;
    screens().showMessage = [&](const Message&) { ++messages; };
    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_USE_ENERGY);
    getPlayer().addStamina(-getPlayer().getStamina());
    const auto lady = std::make_shared<HelperLady>();
    lady->show("ftue_button_popup", {.consequentText = {"You have post!"}});
    const auto store = openStore();
    runFrames(2);
    store->start();
    runFrames(2);
    EXPECT_TRUE(ui->getTutorialController().isShowing());
    EXPECT_EQ(messages, 1) << "she speaks of something else";
    store->hide();
}

TEST_F(FloatsToCome, AreChosenInPeace) {
    std::string asked;
    screens().showMessage = [&](const Message& message) { asked += message.title.get(); };
    const pelk::Json friends = {{"friends", {{"ann", {{"name", "Ann"}}}}}};
    friendManager().deserialize(quarlo::SavedRecord(friends));
    ParadeRequestReceiver receiver;
    receiver.start();

    const auto store = openStore();
    const auto request =
        std::make_shared<const Note>(Note{.id = "1", .type = Note::Types::RequestParade, .senderId = "ann"});
    quarlo::events().fire(NoteArrived{request});
    gameLoops().updateFastUI(1);
    EXPECT_EQ(asked, "");
    store->hide();
    gameLoops().updateFastUI(1);
    EXPECT_EQ(asked, "Parade request!");
}

TEST_F(FloatsToCome, HaveABadgeOnceTheyAreReady) {
    MainButtonController& buttons = ui->getHudController().getMainBottomHud().getMainButtonController();
    SectionInventory& inventory = sectionInventory();
    struct Case {
        const char* name;
        const char* floatId;
        bool joins, hasBadge;
    };
    const Case cases[] = {
        {"the mayor's own is nothing new", "mayor", false, false},
        {"it rides in the next parade", "bikers_1", true, true},
        {"it waits in the inventory", "bikers_1", false, true},
    };
    for (const Case& c : cases) {
        buttons.refreshNewIcon(false);
        const auto item = inventory.addItem(c.floatId);
        if (c.joins) inventory.getFlotillaOrder().push_back(item);
        inventory.update(1e6);
        runFrames(2);
        EXPECT_EQ(buttons.showsNewIcon(), c.hasBadge) << c.name;
    }
}

}  // namespace
}  // namespace vandrel
