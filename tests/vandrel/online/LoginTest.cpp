#include "vandrel/online/OnlineTest.h"

#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "support/SocketIoPeer.h"
#include "support/hours.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/Wallet.h"

#include <atomic>
#include <optional>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

class LoginTest : public OnlineTest {
protected:
    void damageSave() { std::ofstream(pathOf("user_data.json")) << "damaged"; }
    /// Nobody can write a file where a folder lies.
    void fillDisk() {
        for (const char* file : kept) std::filesystem::create_directories(pathOf(file) + "/full");
    }
    void freeDisk() {
        for (const char* file : kept) std::filesystem::remove_all(pathOf(file));
    }

private:
    static constexpr const char* kept[] = {"user_data.json.new", "shared_saves.json.new", "account.writing",
                                           "former_accounts.writing"};
    static std::string pathOf(const char* file) { return quarlo::config().getDocumentsPath() + file; }
};

constexpr const char* nobody = "ws://127.0.0.1:1";

TEST_F(LoginTest, OnlyTheFirstLaunchNeedsTheServer) {
    framework.config.game.server.url = nobody;
    launch();
    ASSERT_TRUE(isTold("Could not connect", hurried));
    EXPECT_FALSE(cityLoader().isCityLoaded());
    EXPECT_FALSE(SaveFile::exists());
    press(1);
    ASSERT_TRUE(isTold("Could not connect", hurried)) << "trying again fails as well";

    ASSERT_TRUE(message->isOver);
    EXPECT_FALSE(message->isOver());
    framework.config.game.server.url = townhall->url();
    ASSERT_TRUE(until([] { return cityLoader().isCityLoaded(); }, hurried)) << "it tries by itself, too";
    EXPECT_TRUE(message->isOver()) << "nobody shall quit a game that has begun";
    message.reset();
    EXPECT_EQ(credentials().getUserId().size(), 24u);
    EXPECT_EQ(credentials().getUserCode().size(), 8u);
    ASSERT_TRUE(until([this] { return pushes > 0; }));
    wallet().addCoins(500);
    const double coins = wallet().getCoins();
    leave();

    framework.config.game.server.url = nobody;
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_FALSE(message);
}

TEST_F(LoginTest, AFirstLaunchFailsAlsoWhereTheServerTakesNobodyIn) {
    for (const std::string trouble :
         {"refuse register TooMany ", "refuse login ServerFault ", "drop credentials "}) {
        SCOPED_TRACE(trouble);
        const bool isAnswered = trouble.starts_with("refuse");
        sitDownAt(trouble);
        townhall->wish(trouble + "1000");
        launch();
        const double start = platform.clock.deviceTime(), pace = isAnswered ? 0.002 : hurried;
        ASSERT_TRUE(isTold("Could not connect", pace));
        if (isAnswered) {
            EXPECT_LT(platform.clock.deviceTime() - start, 10)
                << "it needn't wait for the answer's time to end";
        }
        press(1);
        ASSERT_TRUE(isTold("Could not connect", pace)) << "trying again fails as well";
        EXPECT_FALSE(message->isOver());
        townhall->wish(trouble + "0");
        ASSERT_TRUE(until([] { return cityLoader().isCityLoaded(); }, hurried));
        EXPECT_TRUE(message->isOver());
        leave();
    }
}

TEST_F(LoginTest, ThePauseBringsTheCityToTheServerAndAnotherDeviceTakesIt) {
    launch();
    ASSERT_TRUE(plays());
    now += 10;
    wallet().addCoins(777);
    const double coins = wallet().getCoins();
    leave();

    takeDevice("tablet");
    launch();
    ASSERT_TRUE(plays());
    EXPECT_FALSE(choice) << "there is nothing here that could be kept";
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(LoginTest, WhatThePlayerChoosesCountsAndNothingElseIsLost) {
    launch();
    ASSERT_TRUE(plays());
    earn(100);
    const double shared = wallet().getCoins();
    leave();

    takeDevice("tablet");
    launch();
    ASSERT_TRUE(plays());
    earn(1000);
    leave();

    // Plays on without a server, so its city is the later one. The other is worth a question all the same.
    takeFirstDevice();
    framework.config.game.server.url = nobody;
    launch();
    ASSERT_TRUE(plays());
    now += 100;
    wallet().addCoins(1);
    leave();
    framework.config.game.server.url = townhall->url();
    launch();
    ASSERT_TRUE(isAsked());
    EXPECT_GT(choice->local.timestamp, choice->stateSignature.timestamp);
    const Json before = savedGame();
    runFrames(300, 1);
    EXPECT_EQ(savedGame(), before) << "nothing is saved behind the question";

    // Killed before the chosen city is here: the question comes again.
    choice->useServer();
    kill();
    launch();
    ASSERT_TRUE(isAsked());
    const Json empty = {{"gameController",
                         {{"__id", "class vandrel.game.GameController"},
                          {"player", Json::object()},
                          {"mapobjects", Json::array()}}}};
    for (const std::string& sent : {std::string("no city"), empty.dump()}) {
        message.reset();
        townhall->wish("replace state {\"data\":\"" + pelk::toBase64(sent) + "\"}");
        choice->useServer();
        ASSERT_TRUE(isTold("Your city didn't arrive")) << sent;
        EXPECT_EQ(savedGame(), before);
    }
    press(1);
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), shared + 1000);
    ASSERT_TRUE(until([this] { return pushes > 0; }));
    kill();

    // And the other way round.
    townhall->wish("newer everybody 600");
    launch();
    ASSERT_TRUE(isAsked());
    keepLocal();
    ASSERT_TRUE(plays());
    ASSERT_TRUE(until([this] { return pushes > 0; }));
    leave();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_FALSE(choice) << "the server has this city now";
}

TEST_F(LoginTest, TheCityThatFollowsADamagedOneReplacesNoneOnTheServer) {
    for (const bool isDiskFull : {false, true}) {
        SCOPED_TRACE(isDiskFull ? "the disk was full" : "");
        sitDownAt(isDiskFull ? "phone" : "tablet");
        framework.config.game.server.url = townhall->url();
        launch();
        ASSERT_TRUE(plays());
        earn(1000);
        const double coins = wallet().getCoins();
        leave();

        damageSave();
        framework.config.game.server.url = nobody;
        if (isDiskFull) fillDisk();
        launch();
        ASSERT_TRUE(plays());
        now += 10;
        freeDisk();
        leave();

        framework.config.game.server.url = townhall->url();
        launch();
        ASSERT_TRUE(isAsked());
        choice->useServer();
        ASSERT_TRUE(plays());
        EXPECT_EQ(wallet().getCoins(), coins);
        leave();
    }
}

TEST_F(LoginTest, WhoseCityCannotBeReadGetsTheServersUnasked) {
    launch();
    ASSERT_TRUE(plays());
    earn(1000);
    const double coins = wallet().getCoins();
    leave();
    damageSave();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_FALSE(choice) << "a blank city is no choice";
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(LoginTest, AnAppThatIsPutAwayWhileItsCityArrivesKeepsTheLineAfterwards) {
    launch();
    ASSERT_TRUE(plays());
    earn(1000);
    const double coins = wallet().getCoins();
    leave();
    takeDevice("tablet");
    townhall->wish("drop state");
    launch();
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }));
    appLife().stop();
    appLife().start();
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), coins);
    runFrames(100, 1);
    EXPECT_TRUE(gameClient().isLoggedIn()) << "nobody waits for the first answer any more";
}

TEST_F(LoginTest, AFirstStartOnASlowLineTakesItsTime) {
    const test::SocketIoPeer server([](const test::Line& line) {
        line.welcome();
        for (std::string call = line.hear(); !call.empty(); call = line.hear()) {
            if (call.find("register") != call.npos) {
                line.say(R"(42["credentials","{\"userid\":\"a\",\"secret\":\"b\"}"])");
            } else if (call.find("login") != call.npos) {
                line.saySlowly(
                    R"(42["loggedIn","{\"userData\":{\"userid\":\"a\",\"code\":\"c\"}, \"news\":\")" +
                        std::string(80'000, '.') + R"(\"}"])",
                    std::chrono::milliseconds(20));
            }
        }
    });
    framework.config.game.server.url = server.url();
    launch();
    ASSERT_TRUE(until([] { return !gameClient().isOffline(); }));
    // The answer takes two seconds, in which minutes pass here.
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }, 0.1));
    EXPECT_TRUE(plays());
    EXPECT_FALSE(message);
    kill();
}

TEST_F(LoginTest, AClockThatIsSetAndAnotherDevicesClockTakeNothing) {
    launch();
    ASSERT_TRUE(plays());
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the clock was a day behind, and is set right overnight", [&] { now += day; }},
        {"it goes back", [&] { now -= day; }},
        {"a device with another clock takes the city over",
         [&] {
             takeDevice("tablet");
             now += day;
         }},
    };
    for (const auto& [way, happen] : ways) {
        getPlayer().setIAPVenueBoost(2, gameClock().getTime() + hour);
        city().structureAt({10, 40})->startConstructionTimer(hour);
        earn(1);
        leave();
        happen();
        launch();
        ASSERT_TRUE(plays());
        EXPECT_EQ(getPlayer().getIAPVenueBoost().multiplier, 2) << way;
        EXPECT_NEAR(getPlayer().getIAPVenueBoost().endTime - gameClock().getTime(), hour, 60) << way;
        EXPECT_NEAR(city().structureAt({10, 40})->getConstructionTimer(), hour, 60) << way;
    }
}

TEST_F(LoginTest, AClockThatIsSetWhileSomebodyPlaysTakesNothing) {
    launch();
    ASSERT_TRUE(plays());
    earn(1);
    leave();
    for (const bool hasLine : {true, false}) {
        for (const double change : {day, -day}) {
            SCOPED_TRACE(std::to_string(change) + (hasLine ? "" : ", without a line"));
            framework.config.game.server.url = hasLine ? townhall->url() : nobody;
            launch();
            ASSERT_TRUE(plays());
            getPlayer().setIAPVenueBoost(2, gameClock().getTime() + 10 * hour);
            city().structureAt({10, 40})->startConstructionTimer(10 * hour);
            const double evening = gameClock().getTime();
            now += change;
            play(3);
            ASSERT_TRUE(!hasLine || isAllAnswered());
            const std::string userId = credentials().getUserId();
            leave();

            // The server's clock goes on, too.
            now += 8 * hour;
            const auto morning = static_cast<long long>(evening + 8 * hour);
            const Json login = {{"userData", {{"userid", userId}, {"code", "c"}}}, {"current_ts", morning}};
            townhall->wish("replace loggedIn " + login.dump() + "\nreplace currentTime " +
                           Json{{"date_ts", morning}}.dump());
            framework.config.game.server.url = townhall->url();
            launch();
            ASSERT_TRUE(plays());
            ASSERT_TRUE(isAllAnswered());
            EXPECT_NEAR(getPlayer().getIAPVenueBoost().endTime - gameClock().getTime(), 2 * hour, 60);
            EXPECT_NEAR(city().structureAt({10, 40})->getConstructionTimer(), 2 * hour, 60);
            leave();
        }
    }
}

TEST_F(LoginTest, LostAnswersAndLinesLoseNoCity) {
    launch();
    ASSERT_TRUE(plays());
    earn(10);
    wallet().addCoins(20);
    const double coins = wallet().getCoins();
    townhall->wish("drop statePushed");
    now += 10;
    getSyncController().save();
    townhall->wish("cut everybody");
    ASSERT_TRUE(until([] { return gameClient().isOffline(); }));
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }, hurried)) << "it tries again after a while";
    EXPECT_FALSE(choice);
    EXPECT_EQ(wallet().getCoins(), coins);
    earn(0);
    kill();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_FALSE(choice);
    EXPECT_EQ(wallet().getCoins(), coins);

    // A login that is never answered.
    leave();
    townhall->wish("drop loggedIn");
    launch();
    runFrames(1);
    ASSERT_TRUE(until([] { return !gameClient().isOffline(); }));
    runFrames(20, 1);
    ASSERT_TRUE(plays());
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(LoginTest, ACityIsKnownAgainAfterTheServerHasMissedManySaves) {
    launch();
    ASSERT_TRUE(plays());
    earn(10);
    townhall->wish("refuse pushState ServerFault 30");
    for (int save = 0; save < 30; ++save) {
        now += 10;
        bool isSaved = false;
        getSyncController().afterSave([&] { isSaved = true; });
        getSyncController().save();
        ASSERT_TRUE(until([&] { return isSaved; }));
    }
    ASSERT_TRUE(isAllAnswered());
    const double coins = wallet().getCoins();
    kill();
    launch();
    ASSERT_TRUE(until([this] { return cityLoader().isCityLoaded() || choice; }));
    EXPECT_FALSE(choice);
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(LoginTest, ARefusedAccountIsKeptAsideAndTheCityGetsANewOne) {
    launch();
    ASSERT_TRUE(plays());
    earn(50);
    const double coins = wallet().getCoins();
    const std::string former = credentials().getUserId();
    leave();
    townhall->wish("refuse login InvalidCreds");
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(credentials().getUserId(), former) << "the server was mistaken once";
    leave();
    townhall->wish("refuse login InvalidCreds 3");
    launch();
    ASSERT_TRUE(plays());
    EXPECT_NE(credentials().getUserId(), former);
    EXPECT_EQ(wallet().getCoins(), coins);
    EXPECT_NE(pelk::files::read(documents() + "former_accounts")->find(former), std::string::npos);
    ASSERT_TRUE(until([this] { return pushes > 0; })) << "the new account has the city";
}

TEST_F(LoginTest, AnAccountForWhichThereWasNoRoomOutlivesThePause) {
    std::string former;
    for (const bool isNew : {true, false}) {
        SCOPED_TRACE(isNew ? "a newcomer" : "a player whose account the server refuses");
        fillDisk();
        if (!isNew) townhall->wish("refuse login InvalidCreds 3");
        launch();
        ASSERT_TRUE(plays());
        const std::string account = credentials().getUserId();
        EXPECT_NE(account, former);
        EXPECT_EQ(Credentials().getUserId(), former) << "nothing is lost while there is no room";
        freeDisk();
        leave();
        launch();
        ASSERT_TRUE(plays());
        EXPECT_EQ(credentials().getUserId(), account);
        leave();
        former = account;
    }
    EXPECT_TRUE(pelk::files::exists(documents() + "former_accounts"));
}

TEST_F(LoginTest, AnAccountIsStoredAsSoonAsThereIsRoom) {
    fillDisk();
    launch();
    ASSERT_TRUE(plays());
    freeDisk();
    EXPECT_TRUE(until([] { return Credentials().getUserId() == credentials().getUserId(); }));
}

TEST_F(LoginTest, TheAccountOfAnEarlierVersionMovesOnceThereIsRoom) {
    const Json old = {{"userid", "ann"}, {"secret", "s"}};
    ASSERT_TRUE(quarlo::fileHandler().writeFile("credentials.json", old.dump(), quarlo::PathType::documents,
                                                {.checksum = true}));
    const auto isOldThere = [] {
        return quarlo::fileHandler().fileExists("credentials.json", quarlo::PathType::documents);
    };
    fillDisk();
    EXPECT_EQ(Credentials().getUserId(), "ann");
    EXPECT_TRUE(isOldThere());
    freeDisk();
    EXPECT_EQ(Credentials().getUserId(), "ann");
    EXPECT_FALSE(isOldThere());
    EXPECT_EQ(Credentials().getUserId(), "ann");
}

TEST_F(LoginTest, AServerThatRefusesEverybodyIsNotFlooded) {
    framework.config.game.server.url.clear();
    launch();
    ASSERT_TRUE(plays());
    leave();

    std::atomic<int> registrations = 0;
    const test::SocketIoPeer server([&](const test::Line& line) {
        line.welcome();
        for (std::string call = line.hear(); !call.empty(); call = line.hear()) {
            if (call.find("register") != call.npos) {
                ++registrations;
                line.say(R"(42["credentials","{\"userid\":\"a\",\"secret\":\"b\"}"])");
            } else if (call.find("login") != call.npos) {
                line.say(R"(42["error","{\"type\":\"InvalidCreds\",\"msg\":\"no\"}"])");
            }
        }
    });
    framework.config.game.server.url = server.url();
    launch();
    ASSERT_TRUE(plays()) << "the city opens all the same";
    EXPECT_EQ(registrations, 2) << "at first, and once more at once";
    runFrames(11, 1);
    EXPECT_TRUE(until([&] { return registrations == 3; }));
    kill();
}

TEST_F(LoginTest, AServerWithoutRoomIsAskedLessAndLess) {
    launch();
    ASSERT_TRUE(plays());
    leave();
    std::filesystem::remove(documents() + "account");
    townhall->wish("refuse register TooMany 1000");
    launch();
    int refusals = 0;
    gameClient().on(ServerEvents::ERROR, [&](const auto&) { ++refusals; });
    ASSERT_TRUE(plays()) << "the city opens all the same";
    const double start = platform.clock.deviceTime();
    ASSERT_TRUE(until([&] { return platform.clock.deviceTime() > start + 27; }, hurried));
    EXPECT_EQ(refusals, 2) << "at first, and after 10 seconds; the next pause is longer";
    townhall->wish("refuse register TooMany 0");
    EXPECT_TRUE(until([] { return gameClient().isLoggedIn(); }, hurried));
}

TEST_F(LoginTest, AnotherDeviceTakesOverAndCanBeAskedBack) {
    launch();
    ASSERT_TRUE(plays());
    earn(5);
    wallet().addCoins(5);
    const double coins = wallet().getCoins();
    townhall->wish("kick " + credentials().getUserId());
    ASSERT_TRUE(isTold("Logged in"));
    EXPECT_FALSE(gameController().isRunning());
    EXPECT_TRUE(gameClient().isOffline());
    const Json saved = savedGame();
    EXPECT_EQ(saved["gameController"]["player"]["coins"], coins) << "the app may end behind the question";
    runFrames(300, 1);
    EXPECT_EQ(savedGame(), saved);
    press(0);
    ASSERT_TRUE(plays());
    EXPECT_TRUE(gameClient().isLoggedIn());
    EXPECT_EQ(wallet().getCoins(), coins);
}

TEST_F(LoginTest, AnAccountIsChangedTogetherWithItsCity) {
    const std::string uid = "person" + std::to_string(getpid());
    launch();
    ASSERT_TRUE(plays());
    gameClient().connectSocnet("fb", uid, "Ann");
    earn(4000);
    const std::string old = credentials().getUserId();
    const double oldCoins = wallet().getCoins();
    leave();

    framework.config.game.documentsPath = folder + "tablet";
    launch();
    ASSERT_TRUE(plays());
    earn(1);
    const std::string young = credentials().getUserId();
    ASSERT_NE(young, old);

    gameClient().connectSocnet("fb", uid, "Ann");
    ASSERT_TRUE(isAsked());
    EXPECT_TRUE(choice->socialPopup);
    townhall->wish("drop state");
    choice->useServer();
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }));
    kill();
    townhall->wish("drop state 0");  // the game may have ended before it asked
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(credentials().getUserId(), young) << "its city still lies here";

    // Another device still has the young account when this one has given it up.
    std::filesystem::create_directories(folder + "phone");
    std::filesystem::copy_file(folder + "tablet/account", folder + "phone/account");
    now += 10;
    wallet().addCoins(500);
    const double youngCoins = wallet().getCoins();
    gameClient().connectSocnet("fb", uid, "Ann");
    ASSERT_TRUE(isAsked());
    choice->useServer();
    ASSERT_TRUE(until([&] { return credentials().getUserId() == old; }));
    kill();
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(credentials().getUserId(), old);
    EXPECT_EQ(wallet().getCoins(), oldCoins);
    EXPECT_FALSE(choice);
    leave();

    framework.config.game.documentsPath = folder + "phone";
    launch();
    ASSERT_TRUE(plays());
    EXPECT_EQ(credentials().getUserId(), young);
    EXPECT_EQ(wallet().getCoins(), youngCoins) << "its last moments are on the server, too";
}

TEST_F(LoginTest, ACityThatDidNotArriveOnANewDeviceIsNotReplaced) {
    launch();
    ASSERT_TRUE(plays());
    earn(4000);
    const double coins = wallet().getCoins();
    leave();

    takeDevice("tablet");
    townhall->wish("refuse pullState ServerFault");
    launch();
    ASSERT_TRUE(isTold("Your city didn't arrive"));
    press(0);
    ASSERT_TRUE(plays());
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn() && SaveFile::exists(); }));
    ASSERT_TRUE(isAllAnswered());
    EXPECT_FALSE(choice || message) << "the player has chosen to play here for now";
    now += 10;
    leave();
    launch();
    ASSERT_TRUE(isAsked());
    choice->useServer();
    EXPECT_TRUE(until([&] { return cityLoader().isCityLoaded() && wallet().getCoins() == coins; }));
}

TEST_F(LoginTest, ACityForWhichThereIsNoRoomIsMissedOnce) {
    launch();
    ASSERT_TRUE(plays());
    earn(4000);
    leave();
    takeDevice("tablet");
    fillDisk();
    launch();
    ASSERT_TRUE(isTold("Your city didn't arrive"));
    press(0);
    ASSERT_TRUE(plays());
    ASSERT_TRUE(until([] { return gameClient().isLoggedIn(); }));
    ASSERT_TRUE(isAllAnswered());
    EXPECT_TRUE(gameController().isRunning());
    EXPECT_NE(message ? message->title.get() : "", "Your city didn't arrive");
    freeDisk();
}

TEST_F(LoginTest, AWantedCityThatDidNotArriveIsOfferedAgain) {
    const std::string uid = "late person" + std::to_string(getpid());
    launch();
    ASSERT_TRUE(plays());
    gameClient().connectSocnet("fb", uid, "Ann");
    earn(4000);
    const double coins = wallet().getCoins();
    leave();

    for (const bool isNew : {false, true}) {
        SCOPED_TRACE(isNew ? "a new city" : "a city that the player has begun");
        sitDownAt(isNew ? "phone" : "tablet");
        launch();
        ASSERT_TRUE(plays());
        if (!isNew) earn(1);
        const auto getCity = [&] {
            gameClient().connectSocnet("fb", uid, "Ann");
            if (isNew) return;
            ASSERT_TRUE(isAsked());
            std::exchange(choice, std::nullopt)->useServer();
        };
        townhall->wish("refuse pullState ServerFault");
        getCity();
        ASSERT_TRUE(isTold("Your city didn't arrive"));
        press(0);
        ASSERT_TRUE(until([] { return gameClient().isLoggedIn() && getSyncController().maySend(); }));
        gameClient().connectSocnet("fb", uid, "Ann");
        ASSERT_TRUE(isAllAnswered());
        EXPECT_FALSE(choice || message) << "the player has chosen to play here for now";
        EXPECT_TRUE(gameController().isRunning());

        appLife().stop();
        appLife().start();
        ASSERT_TRUE(until([] { return gameClient().isLoggedIn() && getSyncController().maySend(); }));
        getCity();
        ASSERT_TRUE(until([&] { return cityLoader().isCityLoaded() && wallet().getCoins() == coins; }))
            << "nobody would find that city any more";
        leave();
    }
}

TEST_F(LoginTest, ALineThatEndsDuringALongSleepHoldsNobodyUp) {
    launch();
    ASSERT_TRUE(plays());
    for (const double change : {hour, -hour}) {
        earn(1);
        now += 10;
        appLife().stop();
        ASSERT_FALSE(gameClient().isOffline()) << "the last save is on its way";
        townhall->wish("cut everybody");
        now += change;
        appLife().start();
        ASSERT_TRUE(until([] { return gameController().isRunning(); }));
        EXPECT_TRUE(gameClient().isLoggedIn()) << "the clock has moved by " << change;
    }
}

}  // namespace
}  // namespace vandrel
