#include "vandrel/game/map/parade/paradeReports.h"

#include "vandrel/game/base/reports.h"
#include "vandrel/game/map/parade/Parade.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

void reportParadeStart(std::optional<int> chapter) {
    reportAction("launch_parade");
    if (chapter) reportMission(*chapter, "STARTED", "start");
    reportDeed("launch_parade");
}

void reportParadeEnd(const ParadeResult& result) {
    const Flotilla& run = *result.flotilla;
    if (result.mission && result.mission->chapter) {
        const int chapter = *result.mission->chapter;
        if (result.mission->won) {
            reportMission(chapter, "WON", "time_left", std::max(run.getTime(), 0.0));
        } else {
            reportMission(chapter, "LOST", Flotilla::textOf(*run.getDeathCause()), run.getTime());
        }
    }
    reportScore("parade_distance", run.getDistanceTraveled());
    reportScore("parade_fun", std::floor(run.getTotalFunSpread()));
}

}  // namespace vandrel
