#include "vandrel/tutorial/effects/town.h"

#include "pelk/time/Timer.h"
#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/ui/hud/residents/ResidentSelector.h"

#include <memory>

namespace vandrel {
namespace {

template <class Kind>
std::shared_ptr<Kind> standingAt(quarlo::Cell cell) {
    return std::dynamic_pointer_cast<Kind>(city().structureAt(cell));
}

class Deselecting : public StepEffect {
    pelk::Timer _later = pelk::performAfterDelay(0, [] { getStructureSelector().deselect(); });
};

class ChangedRules : public StepEffect {
public:
    explicit ChangedRules(const TownSettings& settings) : _settings(settings) {
        for (const auto& [cell, factor] : settings.funMultipliers) {
            if (const auto building = standingAt<Building>(cell)) building->setFunMultiplier(factor);
        }
        for (const auto& [cell, seconds] : settings.buildTimes) {
            if (const auto structure = standingAt<Structure>(cell)) structure->setOverrideBuildTime(seconds);
        }
    }
    ~ChangedRules() override {
        for (const FunMultiplier& multiplier : _settings.funMultipliers) {
            if (const auto building = standingAt<Building>(multiplier.cell)) building->setFunMultiplier(1);
        }
        for (const BuildTime& time : _settings.buildTimes) {
            if (const auto structure = standingAt<Structure>(time.cell)) structure->setOverrideBuildTime({});
        }
    }
    ChangedRules(const ChangedRules&) = delete;
    ChangedRules& operator=(const ChangedRules&) = delete;

private:
    TownSettings _settings;
};

}  // namespace

static void readFields(TableRow& row, FunMultiplier& multiplier) {
    row.require({{"pos", multiplier.cell}, {"multiplier", multiplier.factor}});
}
static void readFields(TableRow& row, BuildTime& time) {
    row.require({{"cell_pos", time.cell}, {"time", time.seconds}});
}

void readFields(TableRow& row, TownSettings& settings) {
    row.read({{"fill_buildings_with_coins", settings.fillWithCoins},
              {"deselect_building", settings.deselects},
              {"select_resident", settings.selectResident},
              {"building_fun_multiplier", settings.funMultipliers},
              {"override_build_time", settings.buildTimes}});
}

void fillVenues(const TownSettings& settings) {
    for (const quarlo::Cell cell : settings.fillWithCoins) {
        if (const auto venue = standingAt<Venue>(cell)) venue->fill();
    }
}

StepEffectPointer deselect(const TownSettings& settings) {
    return settings.deselects ? std::make_unique<Deselecting>() : nullptr;
}

void selectResident(const TownSettings& settings) {
    if (!settings.selectResident) return;
    if (const auto home = standingAt<Structure>(*settings.selectResident))
        ResidentSelector::selectResident(home, ResidentSelector::Force::yes);
}

StepEffectPointer changeRules(const TownSettings& settings) {
    const bool changes = !settings.funMultipliers.empty() || !settings.buildTimes.empty();
    return changes ? std::make_unique<ChangedRules>(settings) : nullptr;
}

}  // namespace vandrel
