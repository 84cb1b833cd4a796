#include "vandrel/tutorial/effects/placement.h"

#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/Placement.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/save/CityLoader.h"

#include <memory>
#include <utility>

namespace vandrel {
namespace {

class GhostEffect : public StepEffect {
public:
    explicit GhostEffect(std::shared_ptr<Structure> ghost) : _ghost(std::move(ghost)) {}
    ~GhostEffect() override {
        _ghost->destroy();
        getStructureBuyer().setLimitCell({});
    }
    GhostEffect(const GhostEffect&) = delete;
    GhostEffect& operator=(const GhostEffect&) = delete;

private:
    std::shared_ptr<Structure> _ghost;
};

/// Turned as it fits onto the cell; nullptr for an unknown structure.
std::shared_ptr<Structure> createGhost(const GhostStructure& wanted) {
    const StructureFactory factory(getMapController().getMap());
    std::shared_ptr<Structure> ghost = factory.create(wanted.structure);
    if (!ghost) return nullptr;
    const std::optional<int> turn = findRotation(*ghost, wanted.cell);
    const auto improvement = std::dynamic_pointer_cast<Improvement>(ghost);
    if (!turn || !improvement) return ghost;
    if (!improvement->isStand()) {
        improvement->setOffset(*turn);
    } else if (*turn <= ghost->getRotationCount()) {
        ghost->destroy();
        ghost = factory.create(wanted.structure, *turn);
    }
    return ghost;
}

/// Where the player was to place something and the game ended before, the placement begins anew.
void resumePlacement(const GhostStructure& ghost, quarlo::Cell start) {
    if (cityLoader().isCityLoaded() || actionState().state == ActionStates::StructureBuyer) return;
    const pelk::Vec2 place = getMapController().getMap().getGeometry().getWorldPosFromCell(start);
    setActionState(ActionStates::StructureBuyer,
                   {{"structureId", ghost.structure}, {"pos", {{"x", place.x}, {"y", place.y}}}});
}

}  // namespace

static void readFields(TableRow& row, GhostStructure& ghost) {
    row.require({{"structure", ghost.structure}, {"position", ghost.cell}});
}

void readFields(TableRow& row, PlacementSettings& settings) {
    row.read({{"mimic_structure", settings.ghost}, {"structure_position", settings.start}});
}

StepEffectPointer placeGhost(const PlacementSettings& settings) {
    if (settings.start) getStructureBuyer().setPosition(*settings.start);
    const std::shared_ptr<Structure> ghost = settings.ghost ? createGhost(*settings.ghost) : nullptr;
    if (!ghost) return nullptr;
    StructureMap& map = getMapController().getMap();
    const quarlo::Cell cell = settings.ghost->cell;
    ghost->setMap(&map);
    map.setObjectCellPos(*ghost, cell);
    ghost->setPriority(StructureMap::TOP_PRIORITY);
    ghost->getProp().setColor({0.5F, 0.8F, 0.5F, 0.8F});
    getStructureBuyer().setLimitCell(cell, ghost);
    resumePlacement(*settings.ghost, settings.start.value_or(cell));
    return std::make_unique<GhostEffect>(ghost);
}

}  // namespace vandrel
