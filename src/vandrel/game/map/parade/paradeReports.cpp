#include "vandrel/game/map/parade/paradeReports.h"

#include "vandrel/game/base/reports.h"
#include "vandrel/game/map/parade/Parade.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

void reportParadeStart(std::optional<int> chapter) {
    sendByConfig("launch_parade");
    if (chapter) send(*chapter, "STARTED", "start");
    postStoryByConfig("launch_parade");
}

void reportParadeEnd(const ParadeResult& result) {
    const Flotilla& run = *result.flotilla;
    if (result.mission && result.mission->chapter) {
        const int chapter = *result.mission->chapter;
        if (result.mission->won) {
            send(chapter, "WON", "time_left", std::max(run.getTime(), 0.0));
        } else {
            send(chapter, "LOST", Flotilla::textOf(*run.getDeathCause()), run.getTime());
        }
    }
    reportLeaderboardScore("parade_distance", run.getDistanceTraveled());
    reportLeaderboardScore("parade_fun", std::floor(run.getTotalFunSpread()));
}

}  // namespace vandrel
