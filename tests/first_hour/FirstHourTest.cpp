#include "first_hour/NewPlayer.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/touches/TouchInputService.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "support/Townhall.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/prices.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/pause/PauseController.h"
#include "vandrel/ui/popups/Popup.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <functional>
#include <random>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;

class FirstHour : public testing::Test {
protected:
    FirstHour() { fs::remove_all(userdata); }
    ~FirstHour() override {
        game.reset();
        fs::remove_all(userdata);
    }

    void start(pelk::Size screen = {1136, 640}) {
        options.screen = screen;
        game.reset();
        game.emplace(options);
        player.emplace(*game);
        player->reading = 0.2;
    }

    /// To its end, while `trouble` does what it likes at each place; it may start the game again.
    void play(const std::function<void(const std::string& place)>& trouble = [](const auto&) {}) {
        constexpr double patience = 600;
        std::string place;
        double since = 0;
        while (!NewPlayer::place().empty()) {
            if (NewPlayer::place() != place) {
                place = NewPlayer::place();
                trouble(place);
                since = game->elapsed();
                // Before parades wear the bought float out.
                if (place == "ftue_4 1") {
                    EXPECT_TRUE(owns("_80s_1"));
                }
            }
            if (!player->act()) game->seconds(0.2);
            ASSERT_LT(game->elapsed() - since, patience) << "the player is stuck at " << place;
        }
    }

    /// What waits for the player.
    void answerAll() {
        do {
            game->seconds(1);
        } while (player->act());
    }

    void takeCall() {
        const double coins = vandrel::wallet().getCoins();
        game->platform.device.onPause();
        game->platform.device.onResume();
        game->seconds(1);
        EXPECT_GE(vandrel::wallet().getCoins(), coins);
    }

    /// Such as that the game must be updated. It comes whatever the helper allows to touch.
    void answerMessage() {
        if (vandrel::parade().flotilla()) return;
        const auto isAnswered = std::make_shared<bool>(false);
        vandrel::screens().showMessage(
            {.title = "An update waits",
             .text = "The town has grown.",
             .buttons = {{.title = "Get it", .onPress = [=] { *isAnswered = true; }}},
             .closeButton = false});
        for (int i = 0; i < 5 && !*isAnswered; ++i) {
            if (!player->act()) game->seconds(0.2);
        }
        EXPECT_TRUE(*isAnswered) << NewPlayer::place();
    }

    /// While the popups of a won story are open: the win stays, and pays once.
    void killAtVictory(const std::string& place) {
        game->seconds(2);  // it is saved by then
        const int level = vandrel::playerLevel();
        start();
        EXPECT_EQ(NewPlayer::place(), place);
        EXPECT_EQ(vandrel::playerLevel(), level);
        const double coins = vandrel::wallet().getCoins();
        for (int i = 0; i < 20 && NewPlayer::place() == place; ++i) {
            if (!player->act()) game->seconds(0.5);
        }
        EXPECT_NE(NewPlayer::place(), place);
        EXPECT_EQ(vandrel::wallet().getCoins() - coins,
                  vandrel::getCoinsRewardForLevelUp(level, vandrel::tables().misc));
    }

    /// Nobody keeps the player from the houses, nor the city from the disk.
    static void expectTownAnswers() {
        EXPECT_TRUE(vandrel::getStructureSelector().isEnabled());
        EXPECT_TRUE(quarlo::touchInputService().canTouchLabel("build"));
        EXPECT_TRUE(vandrel::getSyncController().maySave());
    }

    static bool owns(const std::string& floatId) {
        return std::ranges::any_of(vandrel::sectionInventory().getItems(),
                                   [&](const auto& item) { return item->getId() == floatId; });
    }

    struct Wealth {
        double coins, gems;
        std::size_t floats, structures;
        int builders;
        bool operator==(const Wealth&) const = default;
    };
    static Wealth wealth() {
        return {vandrel::wallet().getCoins(), vandrel::wallet().getPremium(),
                vandrel::sectionInventory().getItems().size(), vandrel::city().getMapObjects().size(),
                vandrel::crew().getBuilders().total};
    }

    static void expectNothingLost() {
        const auto busy =
            std::ranges::count_if(vandrel::city().getMapObjects(), &vandrel::Structure::isConstructing);
        EXPECT_EQ(vandrel::crew().getBuilders().free + busy, vandrel::crew().getBuilders().total);
        EXPECT_TRUE(owns("bikers_1"));
    }

    /// Other chances with each --gtest_random_seed.
    const unsigned seed = static_cast<unsigned>(GTEST_FLAG_GET(random_seed));
    const fs::path userdata = fs::temp_directory_path() / ("first_hour_" + std::to_string(getpid()));
    GameRun::Options options{.userdata = userdata, .seed = 7 + seed};
    std::optional<GameRun> game;
    std::optional<NewPlayer> player;
};

constexpr std::array screens{pelk::Size{1136, 640}, pelk::Size{1024, 768}, pelk::Size{2436, 1125}};

/// Where the lesson leaves the player alone for as long as he likes; it has no place once it is over.
const std::set<std::string> freePlay{"ftue_5 10", "ftue_5 12", "ftue_5 19", "ftue_6 0",
                                     "ftue_6 1",  "ftue_7 2",  ""};

TEST_F(FirstHour, LeadsByTouchesAloneToTheFarewellOnAnyScreen) {
    for (const pelk::Size& screen : screens) {
        SCOPED_TRACE(screen.width);
        game.reset();
        fs::remove_all(userdata);
        start(screen);
        std::set<std::string> offeredAt;
        bool isPrizeComing = false;
        play([&](const std::string& place) {
            constexpr double arrival = 2.2;  // of the camera
            game->seconds(arrival);
            EXPECT_TRUE(player->seesAll()) << place;
            if (std::exchange(isPrizeComing, true)) return;
            vandrel::whenTownIsFree([&] {
                isPrizeComing = false;
                offeredAt.insert(NewPlayer::place());
                vandrel::screens().showDailyReward(1, [] {});
            });
        });
        EXPECT_TRUE(offeredAt.contains("ftue_6 1")) << "free play, for as long as the player likes";
        for (const std::string& place : offeredAt) EXPECT_TRUE(freePlay.contains(place)) << place;
        expectNothingLost();
        answerAll();
        EXPECT_TRUE(vandrel::hasCompletedFTUETask("newParadeMission")) << "it came while she said goodbye";
    }
}

/// Each seed up to 8 puts them at other places, so that nine runs do each thing everywhere.
TEST_F(FirstHour, GoesOnAfterAnyInterruption) {
    start();
    std::set<std::string> places;
    play([&](const std::string& place) {
        if (!places.insert(place).second) return;
        if (place == "ftue_5 13" || place == "ftue_5 20") return killAtVictory(place);
        // They are about something that a message covers.
        if (place == "ftue_3 30" || place == "ftue_3 38" || place == "ftue_5 3") {
            answerMessage();
            EXPECT_EQ(NewPlayer::place(), place);
            return;
        }
        if (place.ends_with(" 0")) {  // its reward waits
            while (player->close()) continue;
            game->seconds(1);
            expectTownAnswers();
        }
        constexpr std::size_t every = 9;  // a start takes seconds
        switch ((places.size() + seed) % every) {
            case 0:
                return start();  // it was killed
            case 2:
                return takeCall();
            case 4:
                return answerMessage();
            default:
                return;
        }
    });
    expectNothingLost();

    // The next day a parade mission waits. She explains it at once, and a present comes in between.
    const auto isHelperSeen = [] { return quarlo::elementRegistry().find("ftue_main_window") != nullptr; };
    start();
    game->seconds(1);
    EXPECT_TRUE(isHelperSeen());
    const auto isClaimed = std::make_shared<bool>(false);
    vandrel::screens().showDailyReward(2, [=] { *isClaimed = true; });
    game->seconds(1);
    EXPECT_FALSE(isHelperSeen());
    EXPECT_TRUE(player->act());
    game->seconds(1);
    EXPECT_TRUE(*isClaimed && isHelperSeen());

    // She explains the first chat. Whoever goes to see the friend leaves her words behind.
    answerAll();
    quarlo::events().fire(vandrel::GameEvents::OPEN_CHAT);
    game->seconds(1);
    EXPECT_TRUE(isHelperSeen());
    quarlo::events().fire(vandrel::LeavingCity());
    game->seconds(1);
    EXPECT_FALSE(isHelperSeen());
    EXPECT_TRUE(vandrel::getSyncController().maySave());
}

/// The game server, which may demand a newer game.
class DemandingTownhall {
public:
    explicit DemandingTownhall(const fs::path& folder) : _tables(folder / "tables.json") {
        fs::create_directories(folder);
        demand("1");
        _townhall.emplace(folder, _tables);
    }
    [[nodiscard]] const std::string& url() const { return _townhall->url(); }

    void demand(const std::string& version) {
        if (_townhall) _townhall->kill();
        std::ifstream built(TOWNHALL_TABLES);
        pelk::Json tables = pelk::Json::parse(built);
        tables["configuration"]["custom"].update(
            {{"force_update", {{"value", "true"}}}, {"min_version_ios", {{"value", version}}}});
        std::ofstream(_tables) << tables;
        if (_townhall) _townhall->open();
    }

private:
    fs::path _tables;
    std::optional<test::Townhall> _townhall;
};

TEST_F(FirstHour, GoesOnAfterADemandedUpdate) {
    DemandingTownhall townhall(userdata / "townhall");
    options.server = townhall.url();
    start();
    int version = 1;
    // In the middle of an upgrade, a line-up, an invitation and a story.
    std::set<std::string> places{"ftue_2 3", "ftue_3 13", "ftue_3 38", "ftue_5 12"};
    play([&](const std::string& place) {
        if (places.erase(place) == 0) return;
        SCOPED_TRACE(place);
        townhall.demand(std::to_string(++version));
        start();
        const Wealth before = wealth();
        const std::string begun = NewPlayer::place();
        EXPECT_TRUE(vandrel::Popup::isOnTop());
        EXPECT_TRUE(player->act());
        EXPECT_FALSE(vandrel::Popup::isOnTop());
        game->seconds(2);
        EXPECT_EQ(NewPlayer::place(), begun) << "lessons rest until the game is new";
        expectTownAnswers();
        game->platform.device.onPause();
        options.version = std::to_string(version);
        start();
        EXPECT_FALSE(vandrel::Popup::isOnTop());
        EXPECT_EQ(wealth(), before);
    });
    EXPECT_TRUE(places.empty());
    expectNothingLost();
}

/// Past the first hour, with all that is explained later still to come.
class LaterHours : public FirstHour {
protected:
    LaterHours() {
        options.tutorial = false;
        start();
        while (vandrel::playerLevel() < vandrel::tables().roadworks.levelGate)
            vandrel::levelUps().advanceLevel();
        vandrel::getSyncController().save();
        options.tutorial = true;
        start();
    }

    static bool isHelperSeen() { return quarlo::elementRegistry().find("ftue_main_window") != nullptr; }
    static bool isExplained(const char* explanation) { return vandrel::hasCompletedFTUETask(explanation); }
    void beginParade() {
        auto& lineUp = vandrel::sectionInventory();
        lineUp.getFlotillaOrder().push_back(lineUp.addItem("_80s_1"));
        vandrel::parade().place();
        vandrel::parade().start({-4, 178}, 1);
        game->seconds(1);
        EXPECT_TRUE(vandrel::parade().isRunning());
    }
    std::shared_ptr<vandrel::Roadworks> closeStreet() {
        vandrel::RoadworksController& streets = vandrel::getRoadworksController();
        const auto works = std::make_shared<vandrel::Roadworks>(streets.getLayer());
        works->setAppearTime(vandrel::gameClock().getTime());
        works->setRemovalTime(vandrel::gameClock().getTime() + 3600);
        EXPECT_TRUE(streets.addRoadworks(works, {-4, 187}));
        game->seconds(1);
        return works;
    }
};

TEST_F(LaterHours, AnExplanationEndsWithWhatItShows) {
    answerAll();
    const auto settings = vandrel::Screen::open<vandrel::PauseController>();
    const auto works = closeStreet();
    EXPECT_FALSE(isHelperSeen()) << "nobody would see what she speaks of";
    settings->hide();
    game->seconds(1);
    EXPECT_TRUE(isHelperSeen());
    player->tapSlot("ftue_button", "button");
    game->seconds(1);
    EXPECT_TRUE(isHelperSeen()) << "she shows them, and what they cost";
    vandrel::wallet().addCoins(works->getSpeedUpPrice());
    vandrel::getRoadworksController().speedUp(works);
    game->seconds(1);
    EXPECT_FALSE(isHelperSeen());
    EXPECT_TRUE(isExplained("appearedRoadworks"));
    expectTownAnswers();
}

TEST_F(LaterHours, SheSaysAgainWhatWasCutOff) {
    answerAll();
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"a visit", [] { quarlo::events().fire(vandrel::LeavingCity()); }},
        {"the chat is closed", [] { quarlo::events().fire(vandrel::ClosedChat()); }},
        {"once more", [] { quarlo::events().fire(vandrel::ClosedChat()); }},
    };
    for (const auto& [name, end] : ends) {
        quarlo::events().fire(vandrel::GameEvents::OPEN_CHAT);
        game->seconds(1);
        EXPECT_TRUE(isHelperSeen()) << name;
        end();
        game->seconds(1);
        EXPECT_FALSE(isHelperSeen()) << name;
        EXPECT_FALSE(isExplained(vandrel::GameEvents::OPEN_CHAT));
    }
}

TEST_F(LaterHours, SheWaitsUntilAParadeIsOver) {
    answerAll();
    quarlo::events().fire(vandrel::GameEvents::OPEN_CHAT);
    game->seconds(1);
    beginParade();
    EXPECT_FALSE(isHelperSeen());
    vandrel::parade().abandon();
    game->seconds(1);
    EXPECT_TRUE(isHelperSeen());
}

TEST_F(LaterHours, AFriendsQuestionWaitsForAllThatAParadeBrings) {
    answerAll();
    beginParade();
    vandrel::whenTownIsFree([] {
        vandrel::screens().showMessage(
            {.title = "Ann asks", .text = "May I move in?", .buttons = {{.title = "Yes"}}});
    });
    vandrel::levelUps().advanceLevel();
    vandrel::parade().flotilla()->cancel();
    std::vector<std::string> seen;
    for (int i = 0; i < 20; ++i) {
        game->frame();
        const quarlo::Window* popup = vandrel::getPopupController().getShown();
        if (popup && (seen.empty() || seen.back() != popup->analyticsScreen))
            seen.push_back(popup->analyticsScreen);
        if (!popup || !player->act()) game->seconds(0.5);
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"Parade Finished Popup", "Level Up Popup", "Regular Popup"}));
}

TEST_F(FirstHour, GoesOnWhereAllIsClosedAtTheWrongMoment) {
    start();
    play([&](const std::string&) {
        constexpr double arrival = 3;  // of what the step opens
        game->seconds(arrival);
        constexpr int screens = 5;  // over each other
        for (int i = 0; i < screens && player->close(); ++i) game->seconds(1);
    });
    expectNothingLost();
}

TEST_F(FirstHour, BearsTapsAnywhere) {
    start(screens[seed % screens.size()]);
    std::mt19937 random(11 + seed);
    const auto upTo = [&](double most) { return std::uniform_real_distribution<>(0, most)(random); };
    play([&](const std::string& place) {
        for (int i = 0; i < 3; ++i) player->tap({upTo(2 * game->middle().x), upTo(2 * game->middle().y)});
        // Everything answers there, but the next step needs the town.
        if (place == "ftue_4 1") player->tapSlot("buttons", "parades");
    });
    expectNothingLost();
}

}  // namespace
