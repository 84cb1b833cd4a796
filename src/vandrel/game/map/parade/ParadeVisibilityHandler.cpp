#include "vandrel/game/map/parade/ParadeVisibilityHandler.h"

#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>

namespace vandrel {
namespace {

constexpr int searchedCells = 4;

}  // namespace

std::vector<std::shared_ptr<Structure>> ParadeVisibilityHandler::findInFront(quarlo::Cell cell) const {
    std::vector<std::shared_ptr<Structure>> found;
    for (const auto& object : _map.getObjectsBelowCell(cell, searchedCells)) {
        if (auto structure = std::dynamic_pointer_cast<Structure>(object))
            found.push_back(std::move(structure));
    }
    return found;
}

void ParadeVisibilityHandler::revealObjectAt(quarlo::Cell cell, const Object& object) {
    for (const auto& structure : findInFront(cell)) {
        const bool isNew = std::none_of(_touched.begin(), _touched.end(),
                                        [&](const auto& other) { return other.lock() == structure; });
        if (isNew) _touched.push_back(structure);
        const bool steppedBack = structure->isObstructing();
        structure->addObjectInProximity(object);
        if (!steppedBack) structure->fade(false);
    }
}

void ParadeVisibilityHandler::concealObjectAt(quarlo::Cell cell, const Object& object) {
    for (const auto& structure : findInFront(cell)) {
        if (!structure->isObstructing()) continue;
        structure->removeObjectInProximity(object);
        if (!structure->isObstructing()) structure->fade(true);
    }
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
