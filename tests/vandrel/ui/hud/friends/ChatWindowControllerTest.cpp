#include "vandrel/ui/hud/friends/ChatWindowController.h"

#include "quarlo/events/Events.h"
#include "quarlo/system/Unpacker.h"
#include "support/SocketIoPeer.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <chrono>
#include <memory>
#include <string>
#include <thread>
#include <utility>

namespace vandrel {
namespace {

/// Stands behind the strip and belongs to one of its items, if any.
class Behind : public StripScreen {
public:
    Behind(const std::string& name, std::string item)
        : StripScreen({.name = name, .openSound = "", .closeSound = ""}), _item(std::move(item)) {}

private:
    [[nodiscard]] std::string itemOfStrip() const override { return _item; }

    std::string _item;
};

class StripOfFriends : public GameScreensTest {
protected:
    StripOfFriends() {
        write("ui/friends/chat/chat_friend_list_item.json",
              drawn({.pictures = {{"user_mood_bg", {150, 150}}},
                     .animations = {"idle", "add_friend", "jump", "jump_idle"}}));
        for (const char* file : {"main_screen/friends", "friends/chat/chat_cancel"})
            write("ui/" + std::string(file) + ".json", empty);
        friends = std::make_shared<FriendsController>(ui->getHudController());
        strip().doors.openClubs = [] { Screen::open<Behind>("Clubs", ChatWindowController::clubsButton); };
        strip().doors.openChat = [](const std::string& friendId) { Screen::open<Behind>("Chat", friendId); };
        const pelk::Json ann = {{"friends", {{"ann", {{"name", "Ann"}}}}}};
        friendManager().deserialize(quarlo::SavedRecord(ann));
        friends->showFriendChat("");
        quarlo::events().fire(FriendManager::FRIENDS_REFRESH);
        runFrames(5);
    }
    [[nodiscard]] ChatWindowController& strip() const { return friends->getChatWindowController(); }
    [[nodiscard]] std::string raised() const {
        return strip().getRaised() ? strip().getRaised()->analyticsScreen : "";
    }
    /// So many units from the left edge.
    void tapItem(double place) {
        const double unit = quarlo::unpacker().unpack("ui", 1);
        tap(place * unit, 300 - 118 * unit);
    }
    void tapClubs() { tapItem(330); }
    void tapAnn() { tapItem(828); }

    std::shared_ptr<FriendsController> friends;
};

TEST_F(StripOfFriends, ItsButtonForClubsGoesByWhatStandsBehindIt) {
    tapClubs();
    EXPECT_EQ(raised(), "Clubs");
    tapClubs();
    EXPECT_EQ(raised(), "") << "it closes them, too";
    tapClubs();
    Screen::open<Behind>("One of them", "");
    EXPECT_EQ(raised(), "One of them");
    tapClubs();
    EXPECT_EQ(raised(), "Clubs") << "back with one tap";
    tapAnn();
    EXPECT_EQ(raised(), "Chat");
    tapClubs();
    tapAnn();
    EXPECT_EQ(raised(), "Chat") << "it opens again";

    strip().close();
    Screen::open<Behind>("A late answer", "");
    EXPECT_EQ(raised(), "") << "nobody could touch it";
}

TEST_F(StripOfFriends, BeginsWithThoseWhoHaveWritten) {
    const pelk::Json two = {{"friends", {{"ann", {{"name", "Ann"}}}, {"zoe", {{"name", "Zoe"}}}}}};
    friendManager().deserialize(quarlo::SavedRecord(two));
    quarlo::events().fire(FriendManager::FRIENDS_REFRESH);
    strip().close();
    const test::SocketIoPeer server([](const test::Line& line) {
        line.welcome();
        line.say(
            R"(42["chats","{\"list\":[{\"chatid\":\"c\",\"receiverid\":\"zoe\",\"unread_count_messages\":1}]}"])");
        while (!line.hear().empty()) continue;
    });
    framework.config.game.server.url = server.url();
    gameClient().connect();
    for (int i = 0; i < 60'000 && chats().getUnread().empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.platform.step(0.0001);
    }
    ASSERT_FALSE(chats().getUnread().empty());
    std::string opened;
    strip().doors.openChat = [&](const std::string& friendId) { opened = friendId; };
    friends->showFriendChat("");
    runFrames(5);
    tapItem(828);
    EXPECT_EQ(opened, "zoe");
    gameClient().disconnect();
}

}  // namespace
}  // namespace vandrel
