#include "vandrel/game/map/street/ParadeVisibilityHandler.h"

#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>

namespace vandrel {
namespace {

constexpr int searchedCells = 4, searchedWidth = 3;

}  // namespace

template <class Visit>
void ParadeVisibilityHandler::forEachInFront(quarlo::Cell cell, Visit visit) const {
    _map.visitObjectsBelowCell(cell, searchedCells, searchedWidth, [&](const auto& object) {
        if (const auto structure = std::dynamic_pointer_cast<Structure>(object)) visit(structure);
    });
}

void ParadeVisibilityHandler::revealObjectAt(quarlo::Cell cell, const Object& object) {
    forEachInFront(cell, [&](const std::shared_ptr<Structure>& structure) {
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
