#pragma once

#include "vandrel/game/AppLife.h"
#include "vandrel/game/CityTest.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Plays, leaves and comes back: every game finds what the last one has saved. The first city has a home and
/// a grey venue.
class ReturningPlayerTest : public quarlo::FrameworkTest {
protected:
    struct Town : CityTest {
        using CityTest::makeRoads;
    };

    ReturningPlayerTest() {
        platform.clock.setWallClock([time = _time] { return *time; });
        framework.config.game.bundlePath = folder + "bundle";
        framework.deckService.initService();
        setFirstCity({savedStructure("Building", "small_living_house_b_1", {10, 40}),
                      savedStructure("Venue", "gray_building_venue_2x2", {10, 44})});
    }

    static pelk::Json savedStructure(const std::string& className, const std::string& id, Cell cell) {
        return {{"__id", "class vandrel.game.map.structures." + className},
                {"id", id},
                {"working", true},
                {"pos", {{"x", cell.x}, {"y", cell.y}}}};
    }
    void setFirstCity(const std::vector<pelk::Json>& structures) {
        const pelk::Json city = {
            {"gameController",
             {{"__id", "class vandrel.game.GameController"},
              {"versionCode", 1},
              {"player", {{"__id", "class vandrel.game.player.Player"}, {"stamina", 3}, {"maxStamina", 3}}},
              {"mapobjects", structures}}}};
        std::filesystem::create_directories(folder + "bundle/default");
        std::ofstream(folder + "bundle/default/user_data.json") << city.dump();
    }

    void open() {
        startLoading();
        finishLoading();
    }
    void startLoading() {
        game.emplace(readTables(), Town::makeRoads());
        screens().showMessage = [this](const Message& message) { messages.push_back(message.title.get()); };
        beforeStart();
        appLife().start(AppLife::Ready::yes);
    }
    void finishLoading() {
        // The save is read beside the frames, which pass quickly here.
        using Clock = std::chrono::steady_clock;
        const auto latest = Clock::now() + std::chrono::seconds(20);
        while (!cityLoader().isCityLoaded() && Clock::now() < latest) runFrames(1);
        ASSERT_TRUE(cityLoader().isCityLoaded());
    }
    /// A frame lasts a second.
    void play(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            now += 1;
            runFrames(1, 1);
        }
    }
    /// As on a phone: the app pauses, and never wakes up.
    void leave() {
        appLife().stop();
        game.reset();
    }
    /// For a kill that comes before the next writes have reached the disk.
    void keepDisk() {
        platform.fileWriter.finish();
        std::filesystem::remove_all(folder + "kept");
        std::filesystem::copy(documents(), folder + "kept", std::filesystem::copy_options::recursive);
    }
    /// The app is killed, without a pause before. What was written since `keepDisk` may be lost.
    enum class LastWrites { done, lost };
    void kill(LastWrites writes = LastWrites::done) {
        game.reset();
        if (writes == LastWrites::done) return;
        platform.fileWriter.finish();
        std::filesystem::remove_all(documents());
        std::filesystem::rename(folder + "kept", documents());
    }
    [[nodiscard]] pelk::Json savedGame() const {
        const auto text = quarlo::fileHandler().readFile("user_data.json", quarlo::PathType::documents,
                                                         {.checksum = true, .base64 = true});
        return text ? pelk::parseJson(*text).value_or(pelk::Json()) : pelk::Json();
    }
    [[nodiscard]] std::string documents() const { return folder + "documents/"; }

    /// What the layers above the game do.
    std::function<void()> beforeStart = [] {};
    // The platform outlives this class and asks for the time until its end.
    const std::shared_ptr<double> _time = std::make_shared<double>(1.8e9);
    double& now = *_time;
    std::vector<std::string> messages;
    std::optional<Game> game;
};

}  // namespace vandrel
