#include "first_hour/NewPlayer.h"

#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"

#include <gtest/gtest.h>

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
        constexpr double patience = 300;
        std::string place;
        double since = 0;
        while (!NewPlayer::place().starts_with("ftue_6")) {
            if (NewPlayer::place() != place) {
                place = NewPlayer::place();
                trouble(place);
                since = game->elapsed();
            }
            if (!player->act()) game->seconds(0.2);
            ASSERT_LT(game->elapsed() - since, patience) << "the player is stuck at " << place;
        }
    }

    void expectNothingLost() {
        EXPECT_EQ(vandrel::player().getBuilders().free, vandrel::player().getBuilders().total);
        std::set<std::string> floats;
        for (const auto& item : vandrel::player().getSectionInventory().getItems()) floats.insert(item->getId());
        for (const char* bought : {"_80s_1", "bikers_1"}) EXPECT_TRUE(floats.contains(bought)) << bought;
    }

    const fs::path userdata = fs::temp_directory_path() / ("first_hour_" + std::to_string(getpid()));
    std::optional<GameRun> game;
    std::optional<NewPlayer> player;
};

TEST_F(FirstHour, LeadsByTouchesAloneToTheChatSquare) {
    start();
    play();
    expectNothingLost();
}

}  // namespace
