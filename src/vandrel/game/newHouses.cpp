#include "vandrel/game/newHouses.h"

#include "quarlo/map/Cell.h"
#include "vandrel/config/GameTables.h"

#include <algorithm>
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

bool isGrey(const Json& structure, const GameTables& tables) {
    const std::string id = pelk::readText(structure, "id").value_or("");
    return std::ranges::find(tables.map.greyBuildings, id) != tables.map.greyBuildings.end();
}

}  // namespace

void addNewHouses(Json& save, const Json& firstCity, const GameTables& tables) {
    Json* const structures = save.is_object() ? structuresOf(save) : nullptr;
    const Json* const city = pelk::findMember(firstCity, "gameController");
    const Json* const first = city ? pelk::findMember(*city, "mapobjects") : nullptr;
    if (!structures || !first) return;

    // Houses never leave their place, whatever becomes of them, so nearly always all are there.
    std::set<std::pair<int, int>> taken;
    for (const Json& structure : *structures) {
        const quarlo::Cell anchor = anchorOf(structure);
        taken.emplace(anchor.x, anchor.y);
    }
    std::vector<const Json*> missing;
    for (const Json& house : *first) {
        const quarlo::Cell anchor = anchorOf(house);
        if (isGrey(house, tables) && !taken.contains({anchor.x, anchor.y})) missing.push_back(&house);
    }
    if (missing.empty()) return;

    std::vector<Ground> grounds;
    for (const Json& structure : *structures) grounds.push_back(groundOf(structure, tables));
    for (const Json* house : missing) {
        const Ground ground = groundOf(*house, tables);
        const auto isInTheWay = [&](const Ground& other) { return ground.meets(other); };
        if (std::ranges::none_of(grounds, isInTheWay)) structures->push_back(*house);
    }
}

}  // namespace vandrel
