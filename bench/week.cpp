// Two weeks of somebody who never pays: an hour at first, then a quarter of an hour now and then. Tells what
// they have after a while, and how much of the first hour they could do nothing but wait.
#include "playedGame.h"
#include "players/FreePlayer.h"

#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Player.h"

#include <cmath>
#include <cstdio>
#include <string>

namespace {

constexpr double minute = 60, hour = 60 * minute, day = 24 * hour;

void tell(const std::string& when, const vandrel::FreePlayer& somebody) {
    vandrel::city().countStats();
    std::printf("week_%s_level %d level\n", when.c_str(), vandrel::player().getLevel());
    std::printf("week_%s_coins %.0f coins\n", when.c_str(), vandrel::player().getCoins());
    std::printf("week_%s_gems %.0f gems\n", when.c_str(), vandrel::player().getPremium());
    std::printf("week_%s_buildings %d count\n", when.c_str(), vandrel::city().getUpgradedBuildingCount());
    std::printf("week_%s_parades %d count\n", when.c_str(), somebody.getParades());
    std::fflush(stdout);
    std::fprintf(stderr, "Before the next story: %s\n", vandrel::FreePlayer::hurdles().c_str());
}

}  // namespace

int main() {
    enterRunFolder();
    PlayedGame game("week");
    // Whatever would ask or tell is answered at once.
    vandrel::screens() = {};
    vandrel::FreePlayer somebody(game.platform);

    somebody.sit(10 * minute);
    tell("10min", somebody);
    somebody.sit(50 * minute);
    tell("hour", somebody);
    std::printf("week_hour_waiting_percent %.0f %%\n", somebody.getWaited() / hour * 100);

    constexpr double sitting = 15 * minute, pause = 105 * minute, night = 10 * hour;
    const auto liveUntil = [&](double age) {
        while (somebody.getAge() < age) {
            const bool isLate = day - std::fmod(somebody.getAge(), day) < night + sitting;
            somebody.leaveFor(isLate ? day - std::fmod(somebody.getAge(), day) : pause);
            if (somebody.getAge() < age) somebody.sit(sitting);
        }
    };
    liveUntil(5 * hour);
    tell("5h", somebody);
    liveUntil(day);
    tell("day", somebody);
    for (const int days : {3, 7, 14}) {
        liveUntil(days * day);
        tell("day" + std::to_string(days), somebody);
    }
}
