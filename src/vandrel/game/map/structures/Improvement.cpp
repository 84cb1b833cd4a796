#include "vandrel/game/map/structures/Improvement.h"

#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/neighbours.h"

#include <array>
#include <utility>

namespace vandrel {
namespace {

/// Where in its cell a decoration is drawn: left, right or at the corner.
constexpr std::array<pelk::Vec2, 3> DECOR_OFFSETS = {{{-20, 13}, {20, 13}, {0, 30}}};

}  // namespace

std::vector<std::shared_ptr<Building>> Improvement::getObjectsInImprovementRange() const {
    return buildingsNear(*this, getRecord().funRadius);
}

void Improvement::improve(Building& building) {
    if (!reachesMapObject(building, getRecord().funRadius)) return;
    _improvedBuildings.push_back(&building);
    building.addImprovement(*this);
}

void Improvement::onMapAdd() {
    Structure::onMapAdd();
    for (const auto& building : getObjectsInImprovementRange()) improve(*building);
}

void Improvement::onMapRemoval() {
    Structure::onMapRemoval();
    for (Building* building : std::exchange(_improvedBuildings, {})) building->removeImprovement(*this);
}

void Improvement::colorImprovedBuildings(pelk::Color tint) {
    for (Building* building : _improvedBuildings) building->getProp().setColor(tint);
}

void Improvement::onSelected(Quiet /*quiet*/) {
    Structure::onSelected();
    colorImprovedBuildings(Building::reached);
}

void Improvement::onDeselected() {
    Structure::onDeselected();
    colorImprovedBuildings({});
}

void Improvement::setOffset(int offsetId) {
    if (offsetId < 1 || offsetId > static_cast<int>(DECOR_OFFSETS.size())) return;
    _offsetId = offsetId;
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons())
        skeleton->position(DECOR_OFFSETS[static_cast<std::size_t>(offsetId) - 1]);
}

pelk::Json Improvement::serialize() const {
    pelk::Json record = Structure::serialize();
    if (_offsetId) record["offsetId"] = *_offsetId;
    return record;
}

void Improvement::deserialize(const quarlo::SavedRecord& record) {
    Structure::deserialize(record);
    int offsetId = 0;
    record.read("offsetId", offsetId);
    if (offsetId <= 0 && takesOffset())
        offsetId = structureServices().findRotation(*this, getCellPos()).value_or(0);
    setOffset(offsetId);
}

}  // namespace vandrel
