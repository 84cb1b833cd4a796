#include "vandrel/game/map/street/ParadeVisibilityHandler.h"

#include "vandrel/game/map/structures/Structure.h"

#include <utility>

namespace vandrel {
namespace {

constexpr int DISTANCE = 4, searchedWidth = 3;

}  // namespace

template <class Visit>
void ParadeVisibilityHandler::forEachInFront(quarlo::Cell cell, Visit visit) const {
    _map.visitObjectsBelowCell(cell, DISTANCE, searchedWidth, [&](const auto& object) {
        if (const auto structure = std::dynamic_pointer_cast<Structure>(object)) visit(structure);
    });
}

void ParadeVisibilityHandler::revealObjectAt(quarlo::Cell cell, const Object& object) {
    forEachInFront(cell, [&](const std::shared_ptr<Structure>& structure) {
        structure->addObjectInProximity(object);
        if (!std::exchange(_isFaded[structure], true)) structure->fade(false);
    });
}

void ParadeVisibilityHandler::concealObjectAt(quarlo::Cell cell, const Object& object) {
    forEachInFront(cell, [&](const std::shared_ptr<Structure>& structure) {
        structure->removeObjectInProximity(object);
        const auto known = _isFaded.find(structure);
        if (known != _isFaded.end() && std::exchange(known->second, false)) structure->fade(true);
    });
}

void ParadeVisibilityHandler::clearAll() {
    for (const auto& [waiting, isFaded] : std::exchange(_isFaded, {})) {
        const auto structure = waiting.lock();
        if (!structure) continue;
        structure->clearObjectInProximity();
        if (isFaded) structure->fade(true);
    }
}

}  // namespace vandrel
