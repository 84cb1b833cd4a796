#include "first_hour/NewPlayer.h"

#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <random>
#include <set>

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
        game.reset();
        game.emplace(GameRun::Options{.screen = screen, .userdata = userdata});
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

    static bool owns(const std::string& floatId) {
        return std::ranges::any_of(vandrel::player().getSectionInventory().getItems(),
                                   [&](const auto& item) { return item->getId() == floatId; });
    }

    static void expectNothingLost() {
        EXPECT_EQ(vandrel::player().getBuilders().free, vandrel::player().getBuilders().total);
        EXPECT_TRUE(owns("bikers_1"));
    }

    const fs::path userdata = fs::temp_directory_path() / ("first_hour_" + std::to_string(getpid()));
    std::optional<GameRun> game;
    std::optional<NewPlayer> player;
};

TEST_F(FirstHour, LeadsByTouchesAloneToTheFarewell) {
    start();
    play();
    expectNothingLost();
}

TEST_F(FirstHour, GoesOnAfterTheGameWasKilled) {
    start();
    constexpr std::size_t everyFifth = 5;  // a start takes seconds
    std::set<std::string> places;
    play([&](const std::string& place) {
        if (places.insert(place).second && places.size() % everyFifth == 0) start();
    });
    expectNothingLost();
}

TEST_F(FirstHour, BearsTapsAnywhere) {
    start();
    std::mt19937 random(11);
    const auto upTo = [&](double most) { return std::uniform_real_distribution<>(0, most)(random); };
    play([&](const std::string&) {
        for (int i = 0; i < 3; ++i) player->tap({upTo(2 * game->middle().x), upTo(2 * game->middle().y)});
    });
    expectNothingLost();
}

}  // namespace
