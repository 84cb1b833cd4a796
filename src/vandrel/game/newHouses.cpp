#include "vandrel/game/newHouses.h"

#include "vandrel/config/GameTables.h"

#include <algorithm>
#include <cstddef>
#include <limits>
#include <optional>
#include <set>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

struct Ground {
    quarlo::Cell anchor;
    quarlo::Footprint size;

    [[nodiscard]] bool meets(const Ground& other) const {
        return anchor.x > other.anchor.x - other.size.width && other.anchor.x > anchor.x - size.width &&
               anchor.y < other.anchor.y + other.size.height && other.anchor.y < anchor.y + size.height;
    }
};

quarlo::Cell anchorOf(const Json& structure) {
    const Json* cell = pelk::findMember(structure, "pos");
    if (!cell) return {};
    return {pelk::readInt(*cell, "x").value_or(0), pelk::readInt(*cell, "y").value_or(0)};
}

Ground groundOf(const Json& structure, const GameTables& tables) {
    const auto* record = tables.structures.find(pelk::readText(structure, "id").value_or(""));
    return {anchorOf(structure), record ? record->usualSize() : quarlo::Footprint{}};
}

Json* structuresOf(Json& save) {
    const auto city = save.find("gameController");
    if (city == save.end() || !city->is_object()) return nullptr;
    const auto structures = city->find("mapobjects");
    return structures != city->end() && structures->is_array() ? &*structures : nullptr;
}

bool isDecoration(const Json& structure, const GameTables& tables) {
    const auto* record = tables.structures.find(pelk::readText(structure, "id").value_or(""));
    return record && record->type == StructureType::improvement;
}

bool isGrey(const Json& structure, const GameTables& tables) {
    const std::string id = pelk::readText(structure, "id").value_or("");
    return std::ranges::find(tables.map.greyBuildings, id) != tables.map.greyBuildings.end();
}

/// Moves decorations of a saved city, none of them onto another structure.
class Mover {
public:
    Mover(Json& structures, const GameTables& tables, const IsPavementFor& isPavementFor)
        : _structures(structures), _tables(tables), _isPavementFor(isPavementFor) {
        for (const Json& structure : structures) _taken.push_back(groundOf(structure, tables));
    }

    /// Keeps it free of decorations, wherever they go.
    void reserve(const Ground& ground) { _reserved.push_back(ground); }

    /// Moves all that stands there. Leaves everything as it was when something can't move.
    [[nodiscard]] bool clear(const Ground& ground) {
        const std::vector<Ground> before = _taken;
        std::vector<std::size_t> moved;
        for (std::size_t i = 0; i < before.size(); ++i) {
            if (!before[i].meets(ground)) continue;
            const std::optional<quarlo::Cell> place = findPlace(i);
            if (!place) {
                _taken = before;
                return false;
            }
            _taken[i].anchor = *place;
            moved.push_back(i);
        }
        for (const std::size_t i : moved) {
            Json& structure = _structures[i];
            structure["pos"] = {{"x", _taken[i].anchor.x}, {"y", _taken[i].anchor.y}};
            structure.erase("offsetId");  // it turns to its new street
        }
        return true;
    }

private:
    [[nodiscard]] std::optional<quarlo::Cell> findPlace(std::size_t index) const {
        const Json& structure = _structures[index];
        if (!isDecoration(structure, _tables)) return std::nullopt;
        const StructureRecord& kind = *_tables.structures.find(*pelk::readText(structure, "id"));
        const int rotation = pelk::readInt(structure, "rotation").value_or(1);
        const quarlo::Cell old = _taken[index].anchor;
        std::optional<quarlo::Cell> nearest;
        int shortest = std::numeric_limits<int>::max();
        constexpr int reach = 20;
        for (int x = -reach; x <= reach; ++x) {
            for (int y = -reach; y <= reach; ++y) {
                const Ground place{old + quarlo::Cell{x, y}, _taken[index].size};
                const int distance = x * x + y * y;
                if (distance >= shortest || !isFree(place) || !_isPavementFor(kind, rotation, place.anchor))
                    continue;
                shortest = distance;
                nearest = place.anchor;
            }
        }
        return nearest;
    }

    [[nodiscard]] bool isFree(const Ground& place) const {
        const auto isInTheWay = [&](const Ground& other) { return place.meets(other); };
        return std::ranges::none_of(_taken, isInTheWay) && std::ranges::none_of(_reserved, isInTheWay);
    }

    Json& _structures;
    const GameTables& _tables;
    const IsPavementFor& _isPavementFor;
    std::vector<Ground> _taken;  ///< by each structure, in their order
    std::vector<Ground> _reserved;
};

}  // namespace

void addNewHouses(Json& save, const Json& firstCity, const GameTables& tables,
                  const IsPavementFor& isPavementFor) {
    Json* const structures = save.is_object() ? structuresOf(save) : nullptr;
    const Json* const city = pelk::findMember(firstCity, "gameController");
    const Json* const first = city ? pelk::findMember(*city, "mapobjects") : nullptr;
    if (!structures || !first) return;

    // Houses never leave their place, whatever becomes of them, so nearly always all are there.
    std::set<std::pair<int, int>> taken;
    for (const Json& structure : *structures) {
        const quarlo::Cell anchor = anchorOf(structure);
        if (!isDecoration(structure, tables)) taken.emplace(anchor.x, anchor.y);
    }
    std::vector<const Json*> missing;
    for (const Json& house : *first) {
        const quarlo::Cell anchor = anchorOf(house);
        if (isGrey(house, tables) && !taken.contains({anchor.x, anchor.y})) missing.push_back(&house);
    }
    if (missing.empty()) return;

    Mover mover(*structures, tables, isPavementFor);
    for (const Json* house : missing) mover.reserve(groundOf(*house, tables));
    std::vector<const Json*> added;
    for (const Json* house : missing) {
        if (mover.clear(groundOf(*house, tables))) added.push_back(house);
    }
    for (const Json* house : added) structures->push_back(*house);
}

}  // namespace vandrel
