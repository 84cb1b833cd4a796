#pragma once

#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <vector>

namespace vandrel {

class TableRow;

struct FunMultiplier {
    quarlo::Cell cell;
    double factor = 1;
};
struct BuildTime {
    quarlo::Cell cell;
    double seconds = 0;
};

/// What a step changes in the city.
struct TownSettings {
    std::vector<quarlo::Cell> fillWithCoins;
    bool deselects = false;
    std::optional<quarlo::Cell> selectResident;
    std::vector<FunMultiplier> funMultipliers;
    std::vector<BuildTime> buildTimes;
};
void readFields(TableRow& row, TownSettings& settings);

void fillVenues(const TownSettings& settings);
[[nodiscard]] StepEffectPointer deselect(const TownSettings& settings);
void selectResident(const TownSettings& settings);
[[nodiscard]] StepEffectPointer changeRules(const TownSettings& settings);

}  // namespace vandrel
