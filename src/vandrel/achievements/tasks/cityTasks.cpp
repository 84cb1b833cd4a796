#include "vandrel/achievements/tasks/CountingTask.h"
#include "vandrel/achievements/tasks/FillBuildingsTask.h"
#include "vandrel/achievements/tasks/taskKinds.h"
#include "vandrel/config/tableValues.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Key.h"
#include "vandrel/game/map/parade/Protesters.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Player.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <utility>

namespace vandrel {
namespace {

using pelk::readBool, pelk::readNumber, pelk::readText;
using quarlo::BadQuest, quarlo::Cell, quarlo::EventValue, quarlo::EventValues, quarlo::Json;
using quarlo::requiredNumber, quarlo::requiredText;

double countOf(const Json& settings) { return readNumber(settings, "count").value_or(1); }

std::optional<Cell> readCell(const Json& settings, const char* key) {
    Cell cell;
    const Json* found = pelk::findMember(settings, key);
    return found && readValue(*found, cell) ? std::optional(cell) : std::nullopt;
}
Cell requiredCell(const Json& settings, const char* key) {
    if (const auto cell = readCell(settings, key)) return *cell;
    throw BadQuest(std::string(key) + " must be a cell in " + settings.dump());
}

bool areNear(Cell a, Cell b, int distance) {
    return std::abs(a.x - b.x) <= distance && std::abs(a.y - b.y) <= distance;
}

bool isSoldIn(const std::string& tab, const std::string& structure) {
    const auto& shop = tables().shops.shop;
    const auto found = shop.find(tab);
    return found != shop.end() && std::ranges::find(found->second, structure) != found->second.end();
}

/// Whether a structure is of the level, and perhaps of the type, that a task asks for.
class LevelFilter {
public:
    explicit LevelFilter(const Json& settings)
        : _level(readNumber(settings, "upgrade_level")), _type(readText(settings, "upgrade_type")) {}

    [[nodiscard]] bool accepts(const Structure& structure) const {
        return !_level ||
               (structure.getLevel() == *_level && (!_type || nameOf(structure.getRecord().type) == *_type));
    }

private:
    std::optional<double> _level;
    std::optional<std::string> _type;
};

std::vector<std::string> resetAtParadeStart(const Json& settings) {
    if (!readBool(settings, "reset_on_parade_start").value_or(false)) return {};
    return {Flotilla::EVENTS::ParadeStart};
}

/// Fun that is offered to buildings, whether they have room for it or not.
quarlo::TaskPointer accumulateFun(const Json& settings) {
    if (settings.contains("building_fun_percentage_target"))
        return std::make_shared<FillBuildingsTask>(settings);
    const bool fromParade = readBool(settings, "parade_induced").value_or(false);
    const auto limit = readNumber(settings, "flotilla_limit");
    return std::make_shared<CountingTask>(Counting{
        .event = Building::EVENTS::ReceivedFun,
        .required = countOf(settings),
        .worth =
            [fromParade, limit](const EventValues& values) {
                const auto source = values[2].object<Section>();
                const bool counts =
                    !fromParade || (source && (!limit || source->getFlotilla().getSectionCount() <= *limit));
                return counts ? std::max(values[4].number().value_or(0), 0.0) : 0;
            },
        .resetBy = resetAtParadeStart(settings)});
}

quarlo::TaskPointer accumulateCoins(const Json& settings) {
    const bool fromParade = readBool(settings, "parade_induced").value_or(false);
    return std::make_shared<CountingTask>(Counting{.event = Player::EVENTS::ReceivedCoins,
                                                   .required = countOf(settings),
                                                   .worth =
                                                       [fromParade](const EventValues& values) {
                                                           const bool counts =
                                                               !fromParade || values[2].object<Section>();
                                                           return counts ? values[0].number().value_or(0) : 0;
                                                       },
                                                   .resetBy = resetAtParadeStart(settings)});
}

quarlo::TaskPointer build(const Json& settings) {
    const auto tab = readText(settings, "category"), id = readText(settings, "structure");
    if (!tab && !id) throw BadQuest("build needs a category or a structure: " + settings.dump());
    return std::make_shared<CountingTask>(Counting{.event = Structure::EVENTS::Built,
                                                   .required = countOf(settings),
                                                   .worth = [tab, id](const EventValues& values) -> double {
                                                       const auto built = values[0].object<Structure>();
                                                       return built && (tab ? isSoldIn(*tab, built->getId())
                                                                            : built->getId() == *id);
                                                   }});
}

/// Buildings of any kind, all next to one of them.
class BuildAdjacentTask : public CountingTask {
public:
    explicit BuildAdjacentTask(const Json& settings)
        : CountingTask({.event = Structure::EVENTS::Built, .required = countOf(settings)}) {}

    void handleEvent(const std::string& event, const EventValues& values) override {
        const auto built = values[0].object<Structure>();
        if (event != Structure::EVENTS::Built || !built) return;
        _positions.push_back(built->getCellPos());
        double most = 0;
        for (const Cell middle : _positions) {
            const auto isNear = [&](Cell cell) { return areNear(cell, middle, 1); };
            most = std::max(most, static_cast<double>(std::ranges::count_if(_positions, isNear)));
        }
        setCount(most);
    }
    [[nodiscard]] Json serialize() const override {
        Json record = CountingTask::serialize();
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
    std::vector<Cell> _positions;
};

/// Of the old structure, the new one, and whether the player chose another kind.
using UpgradeFilter = std::function<bool(const Structure& old, const Structure& upgraded, bool different)>;

quarlo::TaskPointer countUpgrades(const Json& settings, UpgradeFilter counts) {
    return std::make_shared<CountingTask>(
        Counting{.event = Structure::EVENTS::Upgraded,
                 .required = countOf(settings),
                 .worth = [counts = std::move(counts)](const EventValues& values) -> double {
                     const auto old = values[0].object<Structure>(), upgraded = values[1].object<Structure>();
                     return old && upgraded && counts(*old, *upgraded, values[2].flag().value_or(false));
                 }});
}

quarlo::TaskPointer upgrade(const Json& settings) {
    return countUpgrades(settings, [levels = LevelFilter(settings), id = readText(settings, "structure"),
                                    cell = readCell(settings, "upgraded_structure_coords")](
                                       const Structure&, const Structure& upgraded, bool) {
        return levels.accepts(upgraded) && (!id || upgraded.getId() == *id) &&
               (!cell || city().structureAt(*cell).get() == &upgraded);
    });
}

quarlo::TaskPointer upgradeFromTo(const Json& settings) {
    if (const auto tab = readText(settings, "category")) {
        return countUpgrades(settings, [tab](const Structure&, const Structure& upgraded, bool) {
            return isSoldIn(*tab, upgraded.getId());
        });
    }
    if (requiredText(settings, "from") != "gray" || requiredText(settings, "to") != "venue") {
        throw BadQuest("upgrade_from_to knows only gray to venue: " + settings.dump());
    }
    return countUpgrades(settings, [](const Structure& old, const Structure& upgraded, bool) {
        return old.isGrayBuilding() && dynamic_cast<const Venue*>(&upgraded);
    });
}

quarlo::TaskPointer upgradeToDifferent(const Json& settings) {
    return countUpgrades(settings, [](const Structure& old, const Structure&, bool different) {
        return different && !old.isGrayBuilding();
    });
}

/// Upgrades soon after the building has got its first fun from a parade.
class UpgradeWithinTimelineTask : public CountingTask {
public:
    explicit UpgradeWithinTimelineTask(const Json& settings)
        : CountingTask({.event = Structure::EVENTS::Upgraded, .required = countOf(settings)}),
          _seconds(requiredNumber(settings, "time")) {}

    void handleEvent(const std::string& event, const EventValues& values) override {
        if (event == Flotilla::EVENTS::ParadeEnd) _firstFun.clear();
        if (event == Building::EVENTS::ReceivedFun) {
            _firstFun.try_emplace(values[0].object(), gameClock().getUTCTime());
        }
        CountingTask::handleEvent(event, values);
    }

private:
    double worthOf(const EventValues& values) override {
        const auto firstFun = _firstFun.find(values[0].object());
        return firstFun != _firstFun.end() && gameClock().getUTCTime() < firstFun->second + _seconds;
    }

    double _seconds;
    std::map<std::weak_ptr<quarlo::Object>, double, std::owner_less<>> _firstFun;
};

/// Buildings around a place that were opened after an upgrade.
class UpgradeAdjacentTask : public CountingTask {
public:
    explicit UpgradeAdjacentTask(const Json& settings)
        : CountingTask({.event = Structure::EVENTS::StartedWorking, .required = countOf(settings)}),
          _middle(requiredCell(settings, "position")),
          _distance(static_cast<int>(readNumber(settings, "proximity").value_or(3))),
          _levels(settings),
          _countsOld(readBool(settings, "count_upgraded_buildings_on_start").value_or(false)) {}

    /// A building that already stands there counts with each of its cells.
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
    double worthOf(const EventValues& values) override {
        const auto opened = values[0].object<Structure>();
        return opened && _levels.accepts(*opened) && areNear(opened->getCellPos(), _middle, _distance);
    }

    Cell _middle;
    int _distance;
    LevelFilter _levels;
    bool _countsOld;
};

/// Venues that buildings next to them help, perhaps several by one building.
class BoostVenueTask : public CountingTask {
public:
    explicit BoostVenueTask(const Json& settings)
        : CountingTask({.event = GameEvents::VENUE_INFLUENCED,
                        .required = requiredNumber(settings, "boost_amount"),
                        .savedAs = "boosts"}) {
        if (readBool(settings, "one_building_boost").value_or(false)) {
            _fromOneBuilding = requiredNumber(settings, "required_influences");
        }
    }

private:
    double worthOf(const EventValues& values) override {
        return values[1].object<Venue>() && ++_influences[values[0].object()] >= _fromOneBuilding;
    }

    double _fromOneBuilding = 1;
    std::map<std::weak_ptr<quarlo::Object>, int, std::owner_less<>> _influences;
};

quarlo::TaskPointer touchMapObject(const Json& settings) {
    const Cell cell = requiredCell(settings, "position");
    return std::make_shared<CountingTask>(
        Counting{.event = Touchable::TOUCHED_MAP_OBJECT,
                 .required = readNumber(settings, "touch_count").value_or(1),
                 .savedAs = "touched",
                 .worth = [cell](const EventValues& values) -> double {
                     const auto standing = city().structureAt(cell);
                     return standing && standing == values[0].object<Structure>();
                 }});
}

quarlo::TaskPointer collectKeys(const Json& settings) {
    std::vector<std::string> resetBy;
    if (readBool(settings, "during_parade").value_or(false)) resetBy = {Flotilla::EVENTS::ParadeEnd};
    return std::make_shared<CountingTask>(
        Counting{.event = Key::EVENTS::CollectedKey,
                 .required = requiredNumber(settings, "amount"),
                 .savedAs = "collected_keys",
                 .worth = [kind = readText(settings, "key_type")](const EventValues& values) -> double {
                     const auto key = values[0].object<quarlo::GameObject>();
                     return !kind || (key && key->getId() == *kind);
                 },
                 .resetBy = std::move(resetBy)});
}

quarlo::TaskPointer disbandProtesters(const Json& settings) {
    return std::make_shared<CountingTask>(
        Counting{.event = Protesters::EVENTS::Disbanded,
                 .required = countOf(settings),
                 .resetBy = {Flotilla::EVENTS::ParadeStart, Flotilla::EVENTS::ParadeEnd}});
}

}  // namespace

void addCityTasks(TaskKinds& kinds) {
    kinds.add("accumulate_fun", accumulateFun);
    kinds.add("accumulate_coins", accumulateCoins);
    kinds.add("build", [](const Json& settings) -> quarlo::TaskPointer {
        if (readBool(settings, "adjacent").value_or(false))
            return std::make_shared<BuildAdjacentTask>(settings);
        return build(settings);
    });
    kinds.add("upgrade", upgrade);
    kinds.add("upgrade_from_to", upgradeFromTo);
    kinds.add("upgrade_to_different", upgradeToDifferent);
    kinds.add<UpgradeWithinTimelineTask>("upgrade_within_timeline");
    kinds.add<UpgradeAdjacentTask>("upgrade_adjacent");
    kinds.add("fill_fun_on_structure", [](const Json& settings) {
        return countUpgrades(settings, [](const auto&, const auto&, bool) { return true; });
    });
    kinds.add<BoostVenueTask>("influence_venue");
    kinds.add("touch_map_object", touchMapObject);
    kinds.add("collect_keys", collectKeys);
    kinds.add("disband_protesters", disbandProtesters);
}

}  // namespace vandrel
