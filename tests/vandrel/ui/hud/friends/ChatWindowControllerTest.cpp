/*
 * Tries the strip of friends and clubs at the lower edge, together with the screens that it raises
 * behind itself. The fixture fills the friend list, shows the strip and replaces its doors, so
 * that a tap on an item opens a plain screen whose name raised() reads back. Unread messages come
 * over a socket from a small server in the test. Time passes only in the steps that a test makes,
 * so taps and events need frames after them before their effect is checked.
 */
#include "vandrel/ui/hud/friends/ChatWindowController.h"

#include "quarlo/events/Events.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "support/SocketIoPeer.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/friends/FriendChat.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <utility>

namespace vandrel {
namespace {

/// Stands behind the strip and belongs to one of its items, if any.
class Behind : public StripScreen {
public:
    // An empty item stands for a screen that none of the strip's items has opened.
    Behind(const std::string& name, std::string item)
        : StripScreen({.name = name, .openSound = "", .closeSound = ""}), _item(std::move(item)) {}

private:
    [[nodiscard]] std::string itemOfStrip() const override { return _item; }

    std::string _item;
};

class StripOfFriends : public GameScreensTest {
protected:
    StripOfFriends() {
        // Items get a picture of some size, as a tap has to hit them.
        write("ui/friends/chat/chat_friend_list_item.json",
              drawn({.pictures = {{"user_mood_bg", {150, 150}}},
                     .animations = {"idle", "add_friend", "jump", "jump_idle"}}));
        for (const char* file : {"main_screen/friends", "friends/chat/chat_cancel"})
            write("ui/" + std::string(file) + ".json", empty);
        friends = std::make_shared<FriendsController>(ui->getHudController());
        // The item passed on here is what ties the screen to its button, so that a second tap can
        // close it.
        strip().doors.openClubs = [] { Screen::open<Behind>("Clubs", ChatWindowController::clubsButton); };
        strip().doors.openChat = [](const std::string& friendId) { Screen::open<Behind>("Chat", friendId); };
        know({{"ann", {{"name", "Ann"}}}});
        friends->showFriendChat("");
        quarlo::events().fire(FriendManager::FRIENDS_REFRESH);
        runFrames(5);
    }
    // Friends come in as they would from a saved record.
    static void know(const pelk::Json& friends) {
        const pelk::Json record = {{"friends", friends}};
        friendManager().deserialize(quarlo::SavedRecord(record));
    }
    // Connects to a server that reports one unread message from Zoe, waits until the game knows of
    // it and calls whileOnline before the connection ends.
    void hearThatZoeHasWritten(const std::function<void()>& whileOnline = [] {}) {
        const test::SocketIoPeer server([](const test::Line& line) {
            line.welcome();
            // The event's content is itself JSON within a string, hence the escaped quotes.
            line.say(
                R"(42["chats","{\"list\":[{\"chatid\":\"c\",\"receiverid\":\"zoe\",\"unread_count_messages\":1}]}"])");
            while (!line.hear().empty()) continue;
        });
        framework.config.game.server.url = server.url();
        gameClient().connect();
        // Waits a minute or more of real time for the server's thread, but lets at most 60,000
        // times 0.0001, or 6 seconds, pass in the game.
        for (int i = 0; i < 60'000 && chats().getUnread().empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            stage.platform.step(0.0001);
        }
        ASSERT_FALSE(chats().getUnread().empty());
        // What depends on the connection has to happen here, as the next line ends it.
        whileOnline();
        gameClient().disconnect();
    }
    [[nodiscard]] ChatWindowController& strip() const { return friends->getChatWindowController(); }
    [[nodiscard]] std::string raised() const {
        return strip().getRaised() ? strip().getRaised()->analyticsScreen : "";
    }
    /// So many units from the left edge.
    void tapItem(double place) {
        const double unit = quarlo::unpacker().unpack("ui", 1);
        // Screen positions count downwards, so this is 118 units above 300, on the row of items.
        tap(place * unit, 300 - 118 * unit);
    }
    void tapClubs() { tapItem(330); }
    // The first friend in the row stands here, whoever that is.
    void tapAnn() { tapItem(828); }

    std::shared_ptr<FriendsController> friends;
};

TEST_F(StripOfFriends, ItsButtonForClubsGoesByWhatStandsBehindIt) {
    tapClubs();
    EXPECT_EQ(raised(), "Clubs");
    tapClubs();
    EXPECT_EQ(raised(), "") << "it closes them, too";
    tapClubs();
    // Now something stands there that doesn't belong to the clubs' button, so the next tap on it
    // opens the clubs instead of closing.
    Screen::open<Behind>("One of them", "");
    EXPECT_EQ(raised(), "One of them");
    tapClubs();
    EXPECT_EQ(raised(), "Clubs") << "back with one tap";
    tapAnn();
    EXPECT_EQ(raised(), "Chat");
    // Clubs take the place of the chat, so Ann's item must open hers anew rather than close it.
    tapClubs();
    tapAnn();
    EXPECT_EQ(raised(), "Chat") << "it opens again";

    strip().close();
    Screen::open<Behind>("A late answer", "");
    EXPECT_EQ(raised(), "") << "nobody could touch it";
}

TEST_F(StripOfFriends, LeavesTheTownToAFingerBesideTheListOfClubs) {
    tapClubs();
    // The tap on the button may have counted as well.
    map.touches = 0;
    const auto touch = [&](Touch::Type phase, double x) {
        framework.touchInputService.onTouch({.phase = phase, .finger = 0, .position = {x, 100}});
        runFrames(1);
    };
    touch(Touch::Type::down, 200);
    // From 200 to 350 in steps of 10 there are 16 moves, with the press and the release 18
    // touches. More than 10 must reach the map, which leaves some for telling a drag from a tap.
    for (double x = 200; x <= 350; x += 10) touch(Touch::Type::move, x);
    touch(Touch::Type::up, 350);
    EXPECT_GT(map.touches, 10);
    EXPECT_EQ(raised(), "Clubs");
    tap(200, 100);
    EXPECT_FALSE(strip().isShowing()) << "a tap still closes it";
}

TEST_F(StripOfFriends, StaysWhenATapOnAChatsPanelHitsNothing) {
    const double unit = quarlo::renderService().getWindowSize().height / screenHeight;
    // Sizes of the chat are multiplied by this unit. The drawing below divides by it, so the frame
    // measures 150 by 240 on the screen.
    framework.config.game.sizeMultipliers[chatMethod] = [unit] { return unit; };
    write("ui/friends/chat/chat_window.json",
          drawn({.pictures = {{"frame", {150 / unit, 240 / unit}, {0, 170 / unit}}},
                 .animations = {"animation"}}));
    for (const char* file : {"text_box", "convo_starter_title", "convo_starter_item"})
        write("ui/friends/chat/chat_" + std::string(file) + ".json", empty);
    // Here the real chat is needed, as it is its panel that is touched.
    strip().doors.openChat = [](const std::string& friendId) { Screen::open<FriendChat>(friendId); };
    tapAnn();
    runFrames(5);
    ASSERT_TRUE(strip().getRaised());
    tap(200, 30);
    EXPECT_TRUE(strip().getRaised());
    // A frame 150 wide that holds x 200 can't reach as far as 20.
    tap(20, 130);
    EXPECT_FALSE(strip().isShowing()) << "beside it";
}

TEST_F(StripOfFriends, BeginsWithThoseWhoHaveWritten) {
    // Ann would stand first otherwise, as she does in the other tests, so only the unread message
    // can bring Zoe there.
    know({{"ann", {{"name", "Ann"}}}, {"zoe", {{"name", "Zoe"}}}});
    quarlo::events().fire(FriendManager::FRIENDS_REFRESH);
    strip().close();
    hearThatZoeHasWritten();
    std::string opened;
    strip().doors.openChat = [&](const std::string& friendId) { opened = friendId; };
    friends->showFriendChat("");
    runFrames(5);
    tapItem(828);
    EXPECT_EQ(opened, "zoe");
}

TEST_F(StripOfFriends, TellsWhereFriendsAreMetOnADeviceWithoutTheirNetwork) {
    std::string told;
    screens().showMessage = [&told](const Message& message) { told = message.title.get(); };
    // The item at 650 is neither the clubs' button nor the first friend. It is tapped while the
    // game is still online.
    hearThatZoeHasWritten([this] { tapItem(650); });
    EXPECT_EQ(told, "Make friends!");
}

TEST_F(StripOfFriends, IsRememberedByNellWhenNobodyHasLookedForLong) {
    for (const char* file : {"popup_nw", "button_nw"})
        write("ui/ftue/ftue_" + std::string(file) + ".json", empty);
    struct Page : Screen {
        Page() : Screen({.name = "Page", .openSound = "", .closeSound = ""}) {}
    };
    // Asking has an effect: the loop goes on by one second first, and in it the reminder is shown
    // or withdrawn.
    const auto isReminded = [] {
        gameLoops().updateFastUI(1);
        return getTutorialController().isShowing();
    };
    const auto lookAway = [this] {
        strip().close();
        // Zero puts the last look at the chats far into the past.
        friendMarks().setLastChatTimestamp(0);
    };
    know({{"zoe", {{"name", "Zoe"}}}});
    lookAway();
    hearThatZoeHasWritten();
    EXPECT_FALSE(isReminded()) << "there is no button for friends yet";

    getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_FRIENDS_BTN);
    auto page = Screen::open<Page>();
    // Fired by hand, as the message itself came before there was a button.
    quarlo::events().fire(FoundUnreadChats());
    EXPECT_FALSE(isReminded()) << "the player reads something else";
    page->hide();
    EXPECT_TRUE(isReminded());
    // A page that opens while the reminder shows sends it away, but doesn't use it up.
    page = Screen::open<Page>();
    EXPECT_FALSE(isReminded()) << "she makes room";
    page->hide();
    EXPECT_TRUE(isReminded());
    // Opening the strip does what the reminder asked for. The call after it lets the loop notice
    // that before the strip is closed again.
    friends->showFriendChat("");
    (void)isReminded();
    lookAway();
    EXPECT_FALSE(isReminded()) << "the player has been there";
    // The conditions are met once more, but the reminder has had its turn.
    quarlo::events().fire(FoundUnreadChats());
    EXPECT_FALSE(isReminded()) << "once a login";
}

}  // namespace
}  // namespace vandrel
