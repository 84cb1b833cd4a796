#pragma once

#include "pelk/base/Json.h"
#include "quarlo/base/Object.h"
#include "vandrel/config/paradeMissions.h"
#include "vandrel/game/base/GameEvents.h"

#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

class Building;
class ParadeMission;
class Section;
class Structure;

struct ParadeMissionFinished {
    static constexpr const char* name = "parade_mission_finished";
    std::shared_ptr<ParadeMission> mission;
};
/// A building that the city's parade mission names was reached.
struct BuildingMarkedByParade {
    static constexpr const char* name = GameEvents::BUILDING_MARKED_BY_PARADE;
    std::shared_ptr<Building> building;
};

/// A round through the city: every house that it names has to be reached within one parade.
class ParadeMission : public quarlo::Object, public std::enable_shared_from_this<ParadeMission> {
public:
    /// `number` counts from 1. The record must live as long.
    ParadeMission(int number, const ParadeMissionRecord& record) : _number(number), _record(record) {}

    /// Takes over what was reached and scattered before, marks the houses and places the protesters.
    void prepare(const pelk::Json& progress);
    [[nodiscard]] pelk::Json getProgress() const;

    [[nodiscard]] int getIndex() const { return _number; }
    [[nodiscard]] const ParadeMissionRecord& getRecord() const { return _record; }
    struct Reward {
        std::optional<int> coins, gems;
    };
    [[nodiscard]] Reward getReward() const { return {_record.coins, _record.gems}; }
    [[nodiscard]] int getTotal() const { return static_cast<int>(_record.buildings.size()); }
    [[nodiscard]] int getCollected() const { return static_cast<int>(_reached.size()); }
    [[nodiscard]] bool isDone() const { return getCollected() >= getTotal(); }

    /// false when it doesn't count: the mission doesn't name it, it was reached before, or the run has just
    /// begun.
    bool reach(Building& building, std::size_t steps);
    void disband(quarlo::Cell protesters) { _disbanded.push_back(protesters); }
    /// What was reached has to be reached again.
    void resetBuildings();
    /// While a mission of the book is played the houses have no marks.
    void unmarkBuildings();
    void markBuildings();
    /// The bubbles over the houses that are still to be reached.
    void setVisibleAllBubbles(bool visible) const;
    /// Another city comes, whose houses may stand on the same cells.
    void forget() { _reached.clear(); }
    /// A house that is still to be reached; nullptr when there is none.
    [[nodiscard]] std::shared_ptr<Structure> getRandomUnmarkedBuilding() const;

private:
    /// Those of them that still have a house.
    void mark(const std::vector<quarlo::Cell>& cells);

    int _number;
    const ParadeMissionRecord& _record;
    std::vector<quarlo::Cell> _reached;    // in this run
    std::vector<quarlo::Cell> _disbanded;  // groups that never come back for this mission
};

}  // namespace vandrel
