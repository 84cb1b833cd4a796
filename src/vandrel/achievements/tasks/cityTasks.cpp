#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/log/Logger.h"
#include "vandrel/achievements/tasks/AccumulateFunAchievementTask.h"
#include "vandrel/achievements/tasks/CountingTask.h"
#include "vandrel/achievements/tasks/taskKinds.h"
#include "vandrel/achievements/tasks/taskSettings.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/street/Key.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/TargetController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Wallet.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell, quarlo::Event, quarlo::Json, quarlo::PartSettings;

constinit const quarlo::Logger cityTasksLog("vandrel.achievements.tasks");

double countOf(PartSettings& settings) { return settings.number("count").value_or(1); }

bool areNear(Cell a, Cell b, int distance) {
    return std::abs(a.x - b.x) <= distance && std::abs(a.y - b.y) <= distance;
}

bool isSoldIn(const std::string& tab, const std::string& structure) {
    const auto* sold = pelk::findIn(tables().shops.shop, tab);
    return sold && pelk::contains(*sold, structure);
}

/// Whether a structure is of the level, and perhaps of the type, that a task asks for.
class LevelFilter {
public:
    explicit LevelFilter(PartSettings& settings) : _level(settings.number("upgrade_level")) {
        const std::optional<std::string> type = settings.text("upgrade_type");
        if (!type) return;
        _type = structureTypeOf(*type);
        if (!_type) settings.refuse("upgrade_type", "names what does not exist: " + *type);
    }

    [[nodiscard]] bool accepts(const Structure& structure) const {
        return !_level ||
               (structure.getLevel() == *_level && (!_type || structure.getRecord().type == *_type));
    }

private:
    std::optional<double> _level;
    std::optional<StructureType> _type;
};

/// Counts the fun that is offered to buildings, whether they have room for it or not.
quarlo::TaskPointer accumulateFun(PartSettings& settings) {
    const auto limit = settings.number("flotilla_limit");
    if (settings.find("building_fun_percentage_target"))
        return std::make_shared<AccumulateFunAchievementTask>(settings);
    const bool fromParade = settings.flag("parade_induced");
    return std::make_shared<CountingTask>(Counting{
        .event = counted<ReceivedFun>([fromParade, limit](const ReceivedFun& fun) {
            const auto source = std::dynamic_pointer_cast<Section>(fun.source);
            const bool counts =
                !fromParade || (source && (!limit || source->getFlotilla().getSectionCount() <= *limit));
            return counts ? std::max(fun.amount, 0.0) : 0;
        }),
        .required = countOf(settings),
        .resetBy = resetAtParadeStart(settings)});
}

quarlo::TaskPointer accumulateCoins(PartSettings& settings) {
    const bool fromParade = settings.flag("parade_induced");
    return std::make_shared<CountingTask>(Counting{
        .event = counted<ReceivedCoins>([fromParade](const ReceivedCoins& coins) {
            return !fromParade || std::dynamic_pointer_cast<Section>(coins.source) ? coins.amount : 0;
        }),
        .required = countOf(settings),
        .resetBy = resetAtParadeStart(settings)});
}

/// Counts structures built side by side. Until enough lie around a single one, the player reads how many lie
/// around the last.
class BuildStructureAchievementTask : public CountingTask {
public:
    explicit BuildStructureAchievementTask(PartSettings& settings)
        : CountingTask({.event = StructureBuilt::name, .required = countOf(settings)}),
          _required(countOf(settings)) {}

    void handleEvent(const Event& event) override {
        const auto* built = event.as<StructureBuilt>();
        if (!built) return;
        _positions.push_back(built->structure->getCellPos());
        setCount(0);
        for (std::size_t i = 0; i < _positions.size() && getCount() < _required; ++i) {
            const auto isNear = [middle = _positions[i]](Cell cell) { return areNear(cell, middle, 1); };
            setCount(static_cast<double>(std::ranges::count_if(_positions, isNear)));
        }
        if (isDone()) _positions.clear();
    }
    [[nodiscard]] Json serialize() const override {
        Json record = CountingTask::serialize();
        record["adjacentCount"] = getCount();
        record["positions"] = Json::array();
        for (const Cell cell : _positions) record["positions"].push_back({{"x", cell.x}, {"y", cell.y}});
        return record;
    }
    void deserialize(const Json& record) override {
        CountingTask::deserialize(record);
        _positions.clear();
        const Json* positions = pelk::findMember(record, "positions");
        if (!positions) return;
        for (const Json& position : *positions) {
            const auto x = pelk::readInt(position, "x"), y = pelk::readInt(position, "y");
            if (x && y) _positions.push_back({*x, *y});
        }
    }

private:
    double _required;
    std::vector<Cell> _positions;
};

quarlo::TaskPointer build(PartSettings& settings) {
    if (settings.flag("adjacent")) {
        // Neighbours count, whatever they are.
        settings.allow("category");
        settings.allow("structure");
        return std::make_shared<BuildStructureAchievementTask>(settings);
    }
    const auto tab = readId(tables().shops.shop, settings, "category"),
               id = readId(tables().structures, settings, "structure");
    if (!tab && !id) settings.refuse("structure", "is missing, and so is a category");
    if (tab && id)
        cityTasksLog.error("Quest target is ambiguous! Both structure and structure type are present!");
    return std::make_shared<CountingTask>(
        Counting{.event = counted<StructureBuilt>([tab, id](const StructureBuilt& built) {
                     const std::string& structure = built.structure->getId();
                     return tab ? isSoldIn(*tab, structure) : structure == *id;
                 }),
                 .required = countOf(settings)});
}

quarlo::TaskPointer countUpgrades(PartSettings& settings,
                                  std::predicate<const StructureUpgraded&> auto counts) {
    return std::make_shared<CountingTask>(
        Counting{.event = counted<StructureUpgraded>(std::move(counts)), .required = countOf(settings)});
}

quarlo::TaskPointer upgrade(PartSettings& settings) {
    return countUpgrades(
        settings,
        [levels = LevelFilter(settings), id = readId(tables().structures, settings, "structure"),
         cell = readSetting<Cell>(settings, "upgraded_structure_coords")](const StructureUpgraded& upgrade) {
            const auto& successor = upgrade.successor;
            return levels.accepts(*successor) && (!id || successor->getId() == *id) &&
                   (!cell || city().structureAt(*cell) == successor);
        });
}

quarlo::TaskPointer upgradeFromTo(PartSettings& settings) {
    const auto tab = readId(tables().shops.shop, settings, "category"), from = settings.text("from"),
               to = settings.text("to");
    const bool opensVenues = from == "gray" && to == "venue";
    if (!tab && !opensVenues) settings.refuse("from", "and \"to\" must be \"gray\" and \"venue\"");
    return countUpgrades(settings, [tab, opensVenues](const StructureUpgraded& upgrade) {
        const bool isNewVenue =
            upgrade.old->isGrayBuilding() && std::dynamic_pointer_cast<Venue>(upgrade.successor);
        return (opensVenues && isNewVenue) || (tab && isSoldIn(*tab, upgrade.successor->getId()));
    });
}

quarlo::TaskPointer upgradeToDifferent(PartSettings& settings) {
    return countUpgrades(settings, [](const StructureUpgraded& upgrade) {
        return upgrade.different && !upgrade.old->isGrayBuilding();
    });
}

/// Counts upgrades of buildings that got their first fun of a parade a short time before.
class UpgradeStructureWithinTimelineAchievementTask : public CountingTask {
public:
    explicit UpgradeStructureWithinTimelineAchievementTask(PartSettings& settings)
        : CountingTask({.event = StructureUpgraded::name, .required = countOf(settings)}),
          _seconds(settings.requiredNumber("time")) {}

    void handleEvent(const Event& event) override {
        if (event == GameEvents::PARADE_END) _firstFun.clear();
        if (const auto* fun = event.as<ReceivedFun>())
            _firstFun.try_emplace(fun->building, gameClock().getUTCTime());
        CountingTask::handleEvent(event);
    }

private:
    double worthOf(const Event& event) override {
        const auto* upgrade = event.as<StructureUpgraded>();
        const auto firstFun = upgrade ? _firstFun.find(upgrade->old) : _firstFun.end();
        return firstFun != _firstFun.end() && gameClock().getUTCTime() < firstFun->second + _seconds;
    }

    double _seconds;
    std::map<std::weak_ptr<Structure>, double, std::owner_less<>> _firstFun;
};

/// Counts upgraded buildings around a place, from the moment that they open.
class UpgradeAdjacentStructuresAchievementTask : public CountingTask {
public:
    explicit UpgradeAdjacentStructuresAchievementTask(PartSettings& settings)
        : CountingTask({.event = StartedWorking::name, .required = countOf(settings)}),
          _middle(requiredSetting<Cell>(settings, "position")),
          _distance(static_cast<int>(settings.number("proximity").value_or(3))),
          _levels(settings),
          _countsOld(settings.flag("count_upgraded_buildings_on_start")) {}

    /// A building that is there before the task begins counts with each of its cells.
    void onStart() override {
        if (!_countsOld || getCount() > 0) return;
        int cells = 0;
        const int side = 2 * _distance + 1;
        for (int i = 0; i < side * side; ++i) {
            const Cell cell{_middle.x - _distance + i % side, _middle.y - _distance + i / side};
            const auto building = std::dynamic_pointer_cast<Building>(city().structureAt(cell));
            if (building && building->getLevel() > 0) ++cells;
        }
        setCount(cells);
    }

private:
    double worthOf(const Event& event) override {
        const auto* opened = event.as<StartedWorking>();
        return opened && _levels.accepts(*opened->structure) &&
               areNear(opened->structure->getCellPos(), _middle, _distance);
    }

    Cell _middle;
    int _distance;
    LevelFilter _levels;
    bool _countsOld;
};

/// Counts how often a neighbour raises a venue's coins. A task may ask for one neighbour that helps several
/// venues; then the first few of each don't count.
class BoostVenueAchievementTask : public CountingTask {
public:
    explicit BoostVenueAchievementTask(PartSettings& settings)
        : CountingTask({.event = VenueInfluenced::name,
                        .required = settings.requiredNumber("boost_amount"),
                        .savedAs = "boosts"}) {
        if (settings.flag("one_building_boost")) {
            _fromOneBuilding = settings.requiredNumber("required_influences");
        }
    }

private:
    double worthOf(const Event& event) override {
        const auto* influence = event.as<VenueInfluenced>();
        return influence && std::dynamic_pointer_cast<Venue>(influence->influenced) &&
               ++_influences[influence->neighbour] >= _fromOneBuilding;
    }

    double _fromOneBuilding = 1;
    std::map<std::weak_ptr<Structure>, int, std::owner_less<>> _influences;
};

/// Counts taps on what covers a cell: a structure, or what stands in the street when the task begins.
class TouchMapObjectAchievementTask : public CountingTask {
public:
    explicit TouchMapObjectAchievementTask(PartSettings& settings)
        : CountingTask({.event = TouchedMapObject::name,
                        .required = settings.number("touch_count").value_or(1),
                        .savedAs = "touched"}),
          _cell(readSetting<Cell>(settings, "position")),
          _target(settings.text("target")) {
        if (!_cell && !_target) settings.refuse("position", "or target must be present");
        if (_target && !pelk::contains(TargetController::targets, *_target))
            settings.refuse("target", "names what does not exist: " + *_target);
    }

    void onStart() override {
        if (!_target) return;
        const auto place = TargetController::getPosForTarget(*_target);
        _cell = place ? std::optional(place->cell) : std::nullopt;
    }

private:
    double worthOf(const Event& event) override {
        const auto* touched = event.as<TouchedMapObject>();
        return touched && touched->object && _cell &&
               getMapController().getMap().getObjectOnCell(*_cell) == touched->object;
    }

    std::optional<Cell> _cell;
    std::optional<std::string> _target;
};

quarlo::TaskPointer collectKeys(PartSettings& settings) {
    std::vector<std::string> resetBy;
    if (settings.flag("during_parade")) resetBy = {GameEvents::PARADE_END};
    return std::make_shared<CountingTask>(
        Counting{.event = counted<CollectedKey>(
                     [kind = readId(tables().keys, settings, "key_type")](const CollectedKey& collected) {
                         return !kind || collected.key->getId() == *kind;
                     }),
                 .required = settings.requiredNumber("amount"),
                 .savedAs = "collected_keys",
                 .resetBy = std::move(resetBy)});
}

quarlo::TaskPointer disbandProtesters(PartSettings& settings) {
    return std::make_shared<CountingTask>(
        Counting{.event = ProtestersDisbanded::name,
                 .required = countOf(settings),
                 .resetBy = {GameEvents::PARADE_START, GameEvents::PARADE_END},
                 .resetsWhenDone = true});
}

}  // namespace

void addCityTasks(AchievementTaskFactory& kinds) {
    kinds.add("accumulate_fun", accumulateFun);
    kinds.add("accumulate_coins", accumulateCoins);
    kinds.add("build", build);
    kinds.add("upgrade", upgrade);
    kinds.add("upgrade_from_to", upgradeFromTo);
    kinds.add("upgrade_to_different", upgradeToDifferent);
    kinds.add<UpgradeStructureWithinTimelineAchievementTask>("upgrade_within_timeline");
    kinds.add<UpgradeAdjacentStructuresAchievementTask>("upgrade_adjacent");
    kinds.add("fill_fun_on_structure", [](PartSettings& settings) {
        // The building has left its place by then.
        (void)readSetting<Cell>(settings, "position");
        return countUpgrades(settings, [](const StructureUpgraded&) { return true; });
    });
    kinds.add<BoostVenueAchievementTask>("influence_venue");
    kinds.add<TouchMapObjectAchievementTask>("touch_map_object");
    kinds.add("collect_keys", collectKeys);
    kinds.add("disband_protesters", disbandProtesters);
}

}  // namespace vandrel
