#include "vandrel/game/CityTest.h"
#include "vandrel/game/GameEvents.h"
#include "vandrel/game/map/structures/Venue.h"

#include "pelk/files/files.h"

#include <filesystem>
#include <fstream>
#include <optional>

namespace vandrel {
namespace {

namespace fs = std::filesystem;
using pelk::Json;

constexpr double hour = 3600;
constexpr double year = 365 * 24 * hour;

Json structure(const char* className, const char* id, int x, int y) {
    return {{"__id", std::string("class vandrel.game.map.structures.") + className},
            {"id", id},
            {"working", true},
            {"pos", {{"x", x}, {"y", y}}}};
}

/// For each save the city lives for a second.
nlohmann::json withoutTime(const Json& state) {
    nlohmann::json still = state;
    for (auto& structure : still["gameController"]["mapobjects"]) {
        for (const char* changing : {"coins", "fun", "funTimer", "last_fun_seconds_ago"}) {
            structure.erase(changing);
        }
    }
    return still;
}

/// Plays, is left and played again; every game finds what the last one has saved.
class SaveTest : public quarlo::FrameworkTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
        using CityTest::readTables;
    };

    SaveTest() {
        platform.clock.setWallClock([this] { return now; });
        framework.config.game.bundlePath = folder + "bundle";
        framework.deckService.initService();
        const Json city = {
            {"gameController",
             {{"__id", "class vandrel.game.GameController"},
              {"versionCode", 1},
              {"player", {{"__id", "class vandrel.game.player.Player"}, {"stamina", 3}, {"maxStamina", 3}}},
              {"mapobjects",
               {structure("Building", "small_living_house_b_1", 10, 40),
                structure("Venue", "gray_building_venue_2x2", 10, 44)}}}}};
        fs::create_directories(folder + "bundle/default");
        std::ofstream(folder + "bundle/default/user_data.json") << city.dump();
    }

    void open() {
        game.emplace(Town::readTables(), Town::makeRoads());
        screens().showMessage = [this](const Message& message) { messages.push_back(message.title.get()); };
        gameController().start(GameController::Ready::yes);
        for (int frames = 0; frames < 1000 && !syncController().isCityLoaded(); ++frames) runFrames(1);
        ASSERT_TRUE(syncController().isCityLoaded());
    }
    void wait(double seconds) {
        now += seconds;
        runFrames(1, seconds);
    }
    /// As a phone does it: the app pauses, and may never wake up.
    void leave() {
        gameController().stop();
        game.reset();
    }
    /// Without a word, while a save may still be on its way.
    void kill() { game.reset(); }
    Json savedGame() const {
        const auto text = quarlo::fileHandler().readFile("user_data.json", quarlo::PathType::documents,
                                                         {.checksum = true, .base64 = true});
        return text ? pelk::parseJson(*text).value_or(Json()) : Json();
    }
    [[nodiscard]] std::string documents() const { return folder + "documents/"; }

    double now = 1.8e9;
    std::vector<std::string> messages;
    std::optional<Game> game;
};

TEST_F(SaveTest, ANewPlayerFindsTheFirstCityAndKeepsIt) {
    open();
    EXPECT_EQ(gameController().getMapObjects().size(), 2u);
    player().addCoins(123);
    const double coins = player().getCoins();
    leave();
    open();
    EXPECT_EQ(player().getCoins(), coins);
    EXPECT_EQ(gameController().getMapObjects().size(), 2u);
    EXPECT_TRUE(messages.empty());
}

TEST_F(SaveTest, WhatNewerVersionsWroteIsSavedAgain) {
    open();
    leave();
    Json state = savedGame();
    state["pets"] = {{"dog", 1}};
    state["gameController"]["weather"] = "sun";
    state["gameController"]["mapobjects"][0]["roof"] = "red";
    state["gameController"]["player"]["hats"] = 3;
    ASSERT_TRUE(quarlo::fileHandler().writeFile("user_data.json", state.dump(), quarlo::PathType::documents,
                                                {.checksum = true, .base64 = true}));
    open();
    leave();
    EXPECT_EQ(withoutTime(savedGame()), withoutTime(state));
}

TEST_F(SaveTest, ADamagedSaveIsPutAsideAndThePlayerIsTold) {
    open();
    leave();
    const std::string saved = *pelk::files::read(documents() + "user_data.json");
    std::ofstream(documents() + "user_data.json") << saved.substr(0, saved.size() / 2);
    open();
    EXPECT_EQ(messages, std::vector<std::string>{"We couldn't open your city"});
    leave();
    EXPECT_EQ(pelk::files::read(documents() + "unreadable_1/user_data.json"),
              saved.substr(0, saved.size() / 2));
    messages.clear();
    open();
    EXPECT_TRUE(messages.empty()) << "the new city is a good one";
}

TEST_F(SaveTest, AFullDiskIsToldOnceAndTheOldCityStays) {
    open();
    leave();
    open();
    player().addCoins(500);
    const std::string old = *pelk::files::read(documents() + "user_data.json");
    // Nobody can write a file where a folder lies.
    fs::create_directories(documents() + "user_data.json.new/full");
    for (int i = 0; i < 3; ++i) {
        syncController().save();
        platform.fileWriter.finish();
        runFrames(1);
    }
    EXPECT_EQ(messages, std::vector<std::string>{"Your city can't be saved"});
    EXPECT_EQ(pelk::files::read(documents() + "user_data.json"), old);

    fs::remove_all(documents() + "user_data.json.new");
    const double coins = player().getCoins();
    leave();
    open();
    EXPECT_EQ(player().getCoins(), coins);
}

TEST_F(SaveTest, AClockThatGoesWrongTakesAndGivesNothing) {
    struct Case {
        const char* name;
        double shift;
    };
    for (const Case& c : {Case{"a minute back", -60}, {"a year back", -year}, {"back to 1970", -1.79e9}}) {
        open();
        player().fillStamina();
        player().useStamina();
        player().setIAPVenueBoost(2, gameController().getTime() + hour);
        const double coins = player().getCoins();
        leave();
        now += c.shift;
        open();
        EXPECT_EQ(player().getStamina(), player().getMaxStamina() - 1) << c.name;
        EXPECT_EQ(player().getCoins(), coins) << c.name;
        EXPECT_EQ(player().getIAPVenueBoost().multiplier, 2) << c.name;
        EXPECT_NEAR(player().getIAPVenueBoost().endTime - gameController().getTime(), hour, 1) << c.name;
        leave();
        now -= c.shift;
    }
}

TEST_F(SaveTest, NothingIsSavedBetweenStopAndStart) {
    open();
    syncController().save();
    gameController().stop();
    const Json saved = savedGame();
    now += 500;
    runFrames(300, 1);
    EXPECT_EQ(savedGame(), saved);
    gameController().start();
    EXPECT_TRUE(gameController().isRunning());
}

}  // namespace
}  // namespace vandrel
