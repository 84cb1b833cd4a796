#include "pelk/files/digest.h"
#include "quarlo/events/Events.h"
#include "support/SocketIoPeer.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/TownDoor.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/friends/MatchQuiz.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/hud/residents/ParadeRequestReceiver.h"
#include "vandrel/ui/hud/residents/ResidentReceiver.h"
#include "vandrel/ui/hud/residents/ResidentReceiverPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelectionFriendPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelectionPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelector.h"

#include <chrono>
#include <cmath>
#include <functional>
#include <random>
#include <string>
#include <thread>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

/// Ann is a friend. The houses are those of the tables.
class ResidentsTest : public GameScreensTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
    };

    ResidentsTest() : GameScreensTest(readTables(), Town::makeRoads()) {
        for (const char* file : {"upgrade", "invite_resident", "invite_resident_search_option",
                                 "invited_quiz", "invited_quiz_results"})
            write("ui/popups/popup_" + std::string(file) + ".json", empty);
        write("ui/popups/popup_invite_resident_item.json", drawn({.pictures = {{"bg02", {300, 300}}},
                                                                  .animations = {"animation"},
                                                                  .skins = {"checkbox_on", "checkbox_off"}}));
        screens().showMessage = [this](const Message& message) { log += message.title.get() + ". "; };
        for (const char* event : {ResidentSelector::EVENTS::FriendInviteSelection, GameEvents::ADD_FRIEND}) {
            quarlo::events().listen({event}, [this, event](const auto&) {
                log += std::string(event) + " ";
                return quarlo::Events::Then::listenOn;
            });
        }
        know({{"ann", {{"name", "Ann"}}}});
    }

    static void know(const Json& friends) {
        const Json record = {{"friends", friends}};
        friendManager().deserialize(quarlo::SavedRecord(record));
    }
    static std::shared_ptr<Structure> place(const std::string& id) {
        const auto house = StructureFactory(getMapController().getMap()).create(id);
        vandrel::city().addMapObject(house, Cell{10, 40});
        return house;
    }
    static void askForParade(const std::string& userId) {
        quarlo::events().fire(NoteArrived{std::make_shared<const Note>(
            Note{.id = userId, .type = Note::Types::RequestParade, .senderId = userId})});
        gameLoops().updateFastUI(1);
    }
    /// The popups that opened, then what else happened.
    std::string takeLog() {
        runFrames(30);
        std::string popups = takeScreens();
        const std::string city = "Game ";
        if (const auto at = popups.find(city); at != std::string::npos) popups.erase(at, city.size());
        return popups + "| " + std::exchange(log, "");
    }

    std::string log;
};

TEST_F(ResidentsTest, FriendsAreAskedFirst) {
    const char* const house = "small_living_house_b_1";
    using Force = ResidentSelector::Force;
    struct Case {
        const char* name;
        const char* house;
        std::optional<std::string> resident;
        Force force;
        std::string seen;
    };
    const Case cases[] = {
        {"the tutorial has not come to it", house, {}, Force::no, "| friendInviteSelection "},
        {"the tutorial leads there",
         house,
         {},
         Force::yes,
         "Resident Selection Popup | friendInviteSelection "},
        {"somebody lives there", house, "bob", Force::yes, "| "},
        {"a venue", "gray_building_venue_2x2", {}, Force::yes, "| "},
    };
    for (const Case& c : cases) {
        const auto structure = place(c.house);
        structure->getResident().setFriend(c.resident);
        ResidentSelector::selectResident(structure, c.force);
        EXPECT_EQ(takeLog(), c.seen) << c.name;
        quarlo::events().fire(LeavingCity());
        vandrel::city().removeMapObject(structure);
        structure->destroy();
        (void)takeLog();
    }

    getPlayer().setPermanentTrigger(PermanentTriggers::CAN_SHOW_QUIZ, true);
    const auto home = place(house);
    ResidentSelector::selectResident(home);
    EXPECT_EQ(takeLog(), "Resident Selection Friend Popup | friendInviteSelection ");
    const quarlo::UIPosition card = popupPlace(-450, 45);  // the first one
    tap(card.x.resolve(0, 0), card.y.resolve(0, 0));
    EXPECT_EQ(home->getResident().getFriend(), "ann");
    EXPECT_EQ(takeLog(), "| Congratulations!. add_friend ");
}

TEST_F(ResidentsTest, OfHundredsOfFriendsOnlyThoseInViewHaveACard) {
    struct Picker : ResidentSelectionFriendPopup {
        using ResidentSelectionFriendPopup::ResidentSelectionFriendPopup;
        [[nodiscard]] std::size_t countCards() const {
            return view().getElementById("scroller")->getElements().size();
        }
    };
    Json friends;
    std::vector<std::string> userIds;
    for (int i = 0; i < 500; ++i) {
        userIds.push_back("friend" + std::to_string(i));
        friends[userIds.back()] = {{"name", "Ann"}};
    }
    know(friends);
    const auto picker = Screen::open<Picker>(userIds);
    runFrames(30);
    EXPECT_GT(picker->countCards(), 2u);
    EXPECT_LT(picker->countCards(), 10u);
    picker->hide();
}

TEST_F(ResidentsTest, AFingerThatStopsTheStripMovesNobodyIn) {
    Json friends;
    std::vector<std::string> userIds;
    for (int i = 0; i < 30; ++i) {
        userIds.push_back("friend" + std::to_string(i));
        friends[userIds.back()] = {{"name", "Ann"}};
    }
    know(friends);
    const auto picker = Screen::open<ResidentSelectionFriendPopup>(userIds);
    runFrames(30);
    const quarlo::UIPosition card = popupPlace(-450, 45);
    const pelk::Vec2 place{card.x.resolve(0, 0), card.y.resolve(0, 0)};
    const auto finger = [&](Touch::Type type, double x) {
        framework.touchInputService.onTouch({.phase = type, .finger = 0, .position = {x, place.y}});
        runFrames(1);
    };
    finger(Touch::Type::down, place.x + 200);
    for (int step = 1; step <= 5; ++step) finger(Touch::Type::move, place.x + 200 - 40 * step);
    finger(Touch::Type::up, place.x);
    tap(place.x, place.y);
    EXPECT_TRUE(picker->isShowing());
    tap(place.x, place.y);
    EXPECT_FALSE(picker->isShowing()) << "now it rests";
}

TEST_F(ResidentsTest, TheFilterComesWithItsPanelAlsoWhenAMessageCloses) {
    struct Picker : ResidentSelectionPopup {
        [[nodiscard]] quarlo::Rig& checkbox() const { return *view().getElementById<quarlo::Rig>("male"); }
    };
    write("ui/popups/popup_invite_resident_search_option.json",
          drawn({.animations = {{"idle", 60}}, .skins = {"checkbox_on", "checkbox_off"}}));
    getPlayer().setPermanentTrigger(PermanentTriggers::FIRST_TIME_RESIDENT_FETCH, true);
    const auto picker = Screen::open<Picker>();
    int arrivals = 0;
    picker->checkbox().setAnimationCallback("arrival", "idle", 1, [&] { ++arrivals; });
    runFrames(90);
    EXPECT_EQ(arrivals, 1);
    ui->getPopupController().push(std::make_shared<Page>("Message", log));
    runFrames(30);
    (void)ui->getPopupController().pop();
    runFrames(90);
    EXPECT_EQ(arrivals, 2);
    picker->hide();
}

TEST_F(ResidentsTest, AHomeWithoutAResidentAsksAtOnce) {
    know(Json::object());
    getPlayer().setPermanentTrigger(PermanentTriggers::INSTANT_RESIDENT_SELECTION, true);
    screens().selectResident = [](const auto& structure) { ResidentSelector::selectResident(structure); };
    const auto home = place("small_living_house_b_1");
    const auto seenAfter = [&](const std::function<void()>& change) {
        change();
        const std::string seen = takeLog();
        quarlo::events().fire(LeavingCity());
        (void)takeLog();
        return seen;
    };
    const std::string asked = "Resident Selection Popup | friendInviteSelection ";
    const auto open = [&] { getStructureUpgrader().openUpgradedStructure(home, Opening::atOnce); };
    EXPECT_EQ(seenAfter(open), asked) << "although there is no connection";
    wallet().addCoins(getCustomizePrice());
    EXPECT_EQ(seenAfter([&] { getStructureUpgrader().customize(home, "lightness", 1); }), asked)
        << "once more, although nobody was found";

    open();
    runFrames(60 * 6);
    EXPECT_NE(takeLog().find("| friendInviteSelection Not connected"), std::string::npos);
}

/// Somebody wrote it who wants to see the game fall.
class Scribbler {
public:
    Json playerRecord() {
        Json record = Json::object();
        for (const char* key :
             {"name", "imageUrl", "level", "mood", "status", "avatarConfig", "avatarColors"})
            if (chance(0.8)) record[key] = value(2);
        if (chance(0.8)) record["socialInfo"] = {{"fb", {{"uname", value(1)}, {"image", value(1)}}}};
        return record;
    }
    Json quiz() { return {{"question", chance(0.5) ? Json("space") : value(1)}, {"answer", value(1)}}; }

private:
    bool chance(double likely) { return std::bernoulli_distribution(likely)(_engine); }
    Json value(int depth) {
        static const std::vector<Json> all = {nullptr,
                                              true,
                                              -1,
                                              0,
                                              3.5,
                                              1e308,
                                              INFINITY,
                                              NAN,
                                              9223372036854775807,
                                              "",
                                              "\n",
                                              "mood_3",
                                              "answer2",
                                              "answer4",
                                              "answer",
                                              "${name}",
                                              "http://",
                                              "https://a.example/" + std::string(5000, 'a'),
                                              "../../account",
                                              std::string(100000, 'W'),
                                              std::string("\0\x01\x7f", 3),
                                              "\xff\xfe",
                                              "\u202e\u0301\u0301\u0301",
                                              "hair_11"};
        const std::size_t pick = std::uniform_int_distribution<std::size_t>(0, all.size() + 1)(_engine);
        if (pick < all.size()) return all[pick];
        if (depth == 0) return Json::object();
        if (pick == all.size()) return Json::array({value(depth - 1), value(depth - 1)});
        return {{"hair", value(depth - 1)}, {"hat", value(depth - 1)}, {"", value(depth - 1)}};
    }

    std::mt19937 _engine{7};
};

TEST_F(ResidentsTest, TenThousandRecordsOfOthersHarmNothing) {
    Scribbler scribbler;
    std::vector<std::string> userIds;
    for (int i = 0; i < 100; ++i) userIds.push_back("friend" + std::to_string(i));
    int answers = 0;
    for (int round = 0; round < 100; ++round) {
        Json friends;
        for (const std::string& userId : userIds) {
            friends[userId] = scribbler.playerRecord();
            const auto answer = readQuizAnswer(scribbler.quiz());
            if (answer) ++answers;
            EXPECT_TRUE(!answer || *answer == (QuizAnswer{"space", 1}));
        }
        know(friends);
        const auto picker = Screen::open<ResidentSelectionFriendPopup>(userIds);
        const FriendRecord* inviter = friendManager().getFriend("friend0");
        ASSERT_NE(inviter, nullptr);
        const auto result = Screen::open<ResidentReceiverPopup>(QuizAnswer{"space", 1}, true, *inviter);
        runFrames(2);
        result->hide();
        picker->hide();
    }
    EXPECT_GT(answers, 100);
    runFrames(60);
    EXPECT_FALSE(ui->getPopupController().isShowing());
}

TEST_F(ResidentsTest, AnyFriendCanAskForAParade) {
    std::vector<Message::Button> buttons;
    screens().showMessage = [&](const Message& message) {
        log += message.title.get() + ". ";
        buttons = message.buttons;
    };
    const auto& handled = friendMarks().getHandledNotes();
    ParadeRequestReceiver receiver;
    receiver.start();
    askForParade("ann");
    EXPECT_EQ(log, "Parade request!. ") << "she is on no social network";
    (void)buttons.at(0).onPress();
    EXPECT_TRUE(handled.empty()) << "nobody gets to her without a connection";
    (void)buttons.at(1).onPress();
    EXPECT_EQ(handled, std::vector<std::string>{"ann"});
}

TEST_F(ResidentsTest, AStrangersQuizIsReadWhenItsTurnComes) {
    const std::string state = pelk::toBase64(R"({"gameController": {"player": {"name": "Zoe"}}})");
    const std::string answer = Json{{"zoe", {{"userid", "zoe"}, {"data", state}}}}.dump();
    const test::SocketIoPeer server([&](const test::Line& line) {
        line.welcome();
        for (std::string call = line.hear(); !call.empty(); call = line.hear()) {
            if (call.find("getPlayersStates") != call.npos)
                line.say("42" + Json::array({"playersStates", answer}).dump());
        }
    });
    framework.config.game.server.url = server.url();
    int answers = 0;
    gameClient().on(ServerEvents::PLAYER_STATES, [&](const Json&) { ++answers; });
    const auto until = [this](const auto& condition) {
        for (int frame = 0; frame < 5000 && !condition(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            stage.platform.step(0.0001);
        }
        return condition();
    };
    gameClient().connect();
    ASSERT_TRUE(until([] { return !gameClient().isOffline(); }));
    ResidentReceiver receiver;
    receiver.start();
    (void)takeLog();
    const Catalogue<QuizTopic> topics = vandrel::tables().social.friendQuiz;
    const auto seenAfter = [&](const std::string& noteId, const std::function<void()>& change) {
        tablesToChange().social.friendQuiz = topics;
        {
            const auto hold = townDoor().hold();
            const int before = answers;
            quarlo::events().fire(
                NoteArrived{std::make_shared<const Note>(Note{.id = noteId,
                                                              .type = Note::Types::AddedAsResident,
                                                              .senderId = "zoe",
                                                              .content = noteOf({"space", 1})})});
            EXPECT_TRUE(until([&] { return answers > before; }));
            EXPECT_EQ(takeLog(), "| ") << "the player is busy";
            change();
        }
        gameLoops().updateFastUI(1);
        return takeLog();
    };
    const auto& handled = friendMarks().getHandledNotes();
    EXPECT_EQ(seenAfter("1",
                        [] {
                            Catalogue<QuizTopic> others;
                            (void)others.add({.id = "another question"});
                            tablesToChange().social.friendQuiz = others;
                        }),
              "| ");
    EXPECT_EQ(handled, std::vector<std::string>{"1"});
    EXPECT_EQ(seenAfter("2", [] {}), "Resident Receiver Quiz Popup | ");
    quarlo::events().fire(LeavingCity());
    (void)takeLog();
    EXPECT_EQ(seenAfter("3", [] { friendMarks().markAsAskedBy("zoe"); }), "| ") << "by another note";
    EXPECT_EQ(handled.back(), "3");
    gameClient().disconnect();
}

TEST_F(ResidentsTest, ARequestForAParadeWaitsUntilItsSenderIsKnown) {
    const test::SocketIoPeer server([](const test::Line& line) {
        line.welcome();
        line.say(R"(42["friends","{\"list\":[]}"])");
        while (!line.hear().empty()) continue;
    });
    framework.config.game.server.url = server.url();
    bool isListed = false;
    gameClient().on(ServerEvents::FRIENDS, [&](const Json&) { isListed = true; });
    gameClient().connect();
    for (int frame = 0; frame < 5000 && !isListed; ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        stage.platform.step(0.0001);
    }
    gameClient().disconnect();
    ASSERT_TRUE(isListed) << "the last list of friends lacks whoever becomes one now";

    ParadeRequestReceiver receiver;
    receiver.start();
    askForParade("bob");
    askForParade("bob");
    EXPECT_EQ(log, "");
    EXPECT_TRUE(friendMarks().getHandledNotes().empty());
    know({{"bob", {{"name", "Bob"}}}});
    askForParade("bob");
    EXPECT_EQ(log, "Parade request!. ");
}

}  // namespace
}  // namespace vandrel
