#include "vandrel/game/map/manipulators/StructureSelector.h"

#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/IgnoreStructure.h"
#include "vandrel/game/map/structures/StructureServices.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::MapGeometry;

constinit const quarlo::Logger structureSelectorLog(StructureSelector::kClassName);

/// Cells from the finger downwards: tall houses are tapped on their roofs.
constexpr int VERTICAL_CHECK = 5;
/// Cells in front of a selected structure in which others turn half transparent.
constexpr int FADE_DISTANCE = 3;
constexpr pelk::Color selectedColor{0.5F, 0.5F, 0.5F, 1};

/// What belongs to a friend, for example.
bool canNeverBeSelected(const Structure& structure) {
    return city().visited() || dynamic_cast<const IgnoreStructure*>(&structure);
}

}  // namespace

StructureSelector::StructureSelector() {
    getMapController().addSelector(*this);
    structureServices().deselectIfSelected = [this](const auto& structure) {
        deselectIfSelected(*structure);
    };
}

StructureSelector::~StructureSelector() { getMapController().removeSelector(*this); }

bool StructureSelector::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    if (touch->isHandled() || touch->isCamera() || _mapTaps.isLocked()) return false;
    if (touch->getType() != quarlo::Touch::Type::up || !touch->canSelect()) return false;

    const StructureMap& map = getMapController().getMap();
    const pelk::Vec2 world = touch->getWorldPosition(*map.getObjectLayer());
    const Cell cell = map.getGeometry().getCellPosFromWorld(world);
    const pelk::Vec2 center = map.getGeometry().getWorldPosFromCell(cell);
    const MapGeometry::Tile tile = MapGeometry::getCellToGridCoords(cell);
    structureSelectorLog.info("Touched. World pos:", world.x, world.y, "cell:", cell.x, cell.y,
                              "center:", center.x, center.y, "grid:", tile.x, tile.y,
                              "value:", map.getShownValue(cell));
    const std::shared_ptr<Structure> tapped = findTapped(cell);
    if (!tapped || !canSelect(*tapped)) {
        deselect();
        return false;
    }
    select(tapped);
    quarlo::events().fire(TouchedMapObject{tapped});
    return true;
}

std::shared_ptr<Structure> StructureSelector::findTapped(Cell touched) const {
    const StructureMap& map = getMapController().getMap();
    MapGeometry::Tile tile = MapGeometry::getCellToGridCoords(touched);
    // What stands right under the finger is meant, even if it can't be selected.
    if (const auto object = map.getObjectOnCell(touched)) return std::dynamic_pointer_cast<Structure>(object);

    std::shared_ptr<Structure> foremost;
    for (int i = 1; i < VERTICAL_CHECK; ++i) {
        --tile.y;
        const auto structure =
            std::dynamic_pointer_cast<Structure>(map.getObjectOnCell(MapGeometry::getGridToCellCoords(tile)));
        if (structure && (!foremost || structure->getPriority() > foremost->getPriority()))
            foremost = structure;
    }
    return foremost;
}

bool StructureSelector::canSelect(const Structure& structure) const {
    if (!structure.isSelectable()) return false;
    return !_desiredStructureCoords ||
           getMapController().getMap().getObjectOnCell(*_desiredStructureCoords).get() == &structure;
}

void StructureSelector::select(const std::shared_ptr<Structure>& structure, Quiet quiet) {
    if (!isEnabled() || !structure || structure == _selected || structure->isDestroyed()) return;
    if (canNeverBeSelected(*structure)) return;
    if (_selected) deselect();

    _selected = structure;
    showSelection();
    structureSelectorLog.info("Selected structure");
    _controller.show(structure);
    structure->onSelected(quiet);
}

void StructureSelector::deselect() {
    if (!_selected) return structureSelectorLog.debug("Trying to deselect an unselected structure");
    const std::shared_ptr<Structure> last = _selected;
    _controller.hide();
    hideSelection();
    last->onDeselected();
    _selected = nullptr;
}

void StructureSelector::showSelection() {
    const quarlo::Footprint ground = _selected->getCellSize();
    const int widest = std::max(ground.width, ground.height);
    const int width = widest + 1 - widest % 2;
    for (const auto& object :
         getMapController().getMap().getObjectsBelowCell(_selected->getCellPos(), FADE_DISTANCE, width)) {
        const auto structure = std::dynamic_pointer_cast<Structure>(object);
        if (!structure || structure == _selected) continue;
        structure->fade(false);
        _inFront.push_back(structure);
    }
    _selected->fadeTo(selectedColor);
}

void StructureSelector::hideSelection() {
    for (const auto& hidden : std::exchange(_inFront, {})) {
        if (const auto structure = hidden.lock()) structure->fade(true);
    }
    _selected->fade(true);
}

void StructureSelector::deselectIfSelected(const Structure& structure) {
    if (_selected.get() == &structure) deselect();
}

}  // namespace vandrel
