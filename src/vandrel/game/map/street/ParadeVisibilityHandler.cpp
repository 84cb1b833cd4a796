#include "vandrel/game/map/street/ParadeVisibilityHandler.h"

#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/Wrapping.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

constexpr int searchedCells = 4, searchedWidth = 3;

/// Whether the house covers something that lies there. A town full of things to pick up would else be a town
/// of transparent houses.
bool covers(const Structure& house, pelk::Vec2 place) {
    constexpr double halfItem = 50;
    const quarlo::MapGeometry& geometry = house.getMap()->getGeometry();
    const quarlo::Footprint ground = house.getCellSize();
    const pelk::Vec2 away = place - house.getProp().getLoc() - geometry.middleOf(ground);
    const double cells = (ground.width + ground.height) / 2.0;
    const double halfWidth = cells * geometry.cellSize().width / 2;
    const double aside = std::abs(away.x) / halfWidth;
    const double roof =
        heightOfHouse(house) + std::max(1 - aside, 0.0) * cells * geometry.cellSize().height / 2;
    return std::abs(away.x) < halfWidth + halfItem && away.y < roof + halfItem;
}

}  // namespace

template <class Visit>
void ParadeVisibilityHandler::forEachInFront(quarlo::Cell cell, Visit visit) const {
    _map.visitObjectsBelowCell(cell, searchedCells, searchedWidth, [&](const auto& object) {
        if (const auto structure = std::dynamic_pointer_cast<Structure>(object)) visit(structure);
    });
}

void ParadeVisibilityHandler::revealObjectAt(quarlo::Cell cell, const Object& object) {
    // Houses make way early for the parade, which is large and moves on.
    const bool isUnit = std::dynamic_pointer_cast<MapUnit>(object) != nullptr;
    const pelk::Vec2 place = _map.getGeometry().centerOf(cell);
    forEachInFront(cell, [&](const std::shared_ptr<Structure>& structure) {
        if (!isUnit && !covers(*structure, place)) return;
        const bool isNew = std::none_of(_touched.begin(), _touched.end(),
                                        [&](const auto& other) { return other.lock() == structure; });
        if (isNew) _touched.push_back(structure);
        const bool steppedBack = structure->isObstructing();
        structure->addObjectInProximity(object);
        if (!steppedBack) structure->fade(false);
    });
}

void ParadeVisibilityHandler::concealObjectAt(quarlo::Cell cell, const Object& object) {
    forEachInFront(cell, [&](const std::shared_ptr<Structure>& structure) {
        if (!structure->isObstructing()) return;
        structure->removeObjectInProximity(object);
        if (!structure->isObstructing()) structure->fade(true);
    });
}

void ParadeVisibilityHandler::clearAll() {
    for (const auto& waiting : _touched) {
        const auto structure = waiting.lock();
        if (!structure || !structure->isObstructing()) continue;
        structure->clearObjectInProximity();
        structure->fade(true);
    }
    _touched.clear();
}

}  // namespace vandrel
