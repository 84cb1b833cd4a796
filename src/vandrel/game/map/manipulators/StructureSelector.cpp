#include "vandrel/game/map/manipulators/StructureSelector.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/refuse.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/street/Key.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/map/structures/GuestImprovement.h"
#include "vandrel/game/map/structures/IgnoreStructure.h"
#include "vandrel/game/map/structures/StructureServices.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::MapGeometry;

/// Cells from the finger downwards: tall houses are tapped on their roofs.
constexpr int verticalCheck = 5;
/// Cells in front of a selected structure in which others turn half transparent.
constexpr int fadeDistance = 3;

template <class... Classes>
bool isOneOf(const Structure& structure) {
    return (dynamic_cast<const Classes*>(&structure) || ...);
}

/// What belongs to a friend, for example.
bool canNeverBeSelected(const Structure& structure) {
    return isOneOf<IgnoreStructure, GuestBuilding, GuestImprovement>(structure);
}

/// Only parades pick keys up.
void refuseKeyAt(pelk::Vec2 world) {
    const std::vector<pelk::Prop*> touched = mapController().getMap().getObjectLayer()->propsAt(world);
    for (const auto& key : keyController().getKeys()) {
        const auto shows = [&](const pelk::Prop* prop) {
            return quarlo::GameObject::ownerOf(*prop) == key.get();
        };
        if (std::ranges::none_of(touched, shows)) continue;
        refuse(key->getProp(), key);
        quarlo::events().fire(TouchedKey::name);
        return;
    }
}

}  // namespace

StructureSelector::StructureSelector() {
    mapController().addSelector(*this);
    structureServices().deselectIfSelected = [this](const auto& structure) {
        deselectIfSelected(*structure);
    };
}

StructureSelector::~StructureSelector() { mapController().removeSelector(*this); }

bool StructureSelector::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    if (touch->handled || touch->camera || _mapTaps.isLocked()) return false;
    if (touch->getType() != quarlo::Touch::Type::up || !touch->canSelect) return false;

    const StructureMap& map = mapController().getMap();
    const pelk::Vec2 world = touch->getWorldPosition(*map.getObjectLayer());
    const std::shared_ptr<Structure> wanted = findDesired(world);
    const std::shared_ptr<Structure> tapped = wanted ? wanted : findTapped(map.getGeometry().cellAt(world));
    if (!tapped || !canSelect(*tapped)) {
        deselect();
        if (tapped && isEnabled()) refuse(tapped->getProp(), tapped);
        if (!tapped && isEnabled()) refuseKeyAt(world);
        return false;
    }
    if (canNeverBeSelected(*tapped)) refuse(tapped->getProp(), tapped);
    select(tapped);
    quarlo::events().fire(TouchedMapObject{tapped});
    return true;
}

/// The one structure that may be selected, if the tap hits it or one of the signs over it.
std::shared_ptr<Structure> StructureSelector::findDesired(pelk::Vec2 world) const {
    if (!_desiredStructureCoords) return nullptr;
    const StructureMap& map = mapController().getMap();
    const auto desired = std::dynamic_pointer_cast<Structure>(map.getObjectOnCell(*_desiredStructureCoords));
    for (const pelk::Prop* prop : map.getObjectLayer()->propsAt(world)) {
        quarlo::GameObject* object = quarlo::GameObject::ownerOf(*prop);
        const auto* sign = dynamic_cast<const BubbleBase*>(object);
        if (desired && (object == desired.get() || (sign && sign->getOwner<Structure>() == desired)))
            return desired;
    }
    return nullptr;
}

std::shared_ptr<Structure> StructureSelector::findTapped(Cell touched) const {
    const StructureMap& map = mapController().getMap();
    MapGeometry::Tile tile = MapGeometry::tileOf(touched);
    // What stands right under the finger is meant, even if it can't be selected.
    if (const auto object = map.getObjectOnCell(touched)) return std::dynamic_pointer_cast<Structure>(object);

    std::shared_ptr<Structure> foremost;
    for (int i = 1; i < verticalCheck; ++i) {
        --tile.y;
        const auto structure =
            std::dynamic_pointer_cast<Structure>(map.getObjectOnCell(MapGeometry::cellOf(tile)));
        if (structure && (!foremost || structure->getPriority() > foremost->getPriority()))
            foremost = structure;
    }
    return foremost;
}

bool StructureSelector::canSelect(const Structure& structure) const {
    if (!structure.isSelectable()) return false;
    return !_desiredStructureCoords ||
           mapController().getMap().getObjectOnCell(*_desiredStructureCoords).get() == &structure;
}

void StructureSelector::select(const std::shared_ptr<Structure>& structure, Quiet quiet) {
    if (!isEnabled() || !structure || structure == _selected || structure->isDestroyed()) return;
    if (canNeverBeSelected(*structure)) return;
    if (_selected) deselect();

    _selected = structure;
    showSelection();
    quarlo::events().fire(SelectedStructure{structure});
    structure->onSelected(quiet);
}

void StructureSelector::deselect() {
    if (!_selected) return;
    const std::shared_ptr<Structure> last = _selected;
    quarlo::events().fire(DeselectedStructure{last});
    hideSelection();
    last->onDeselected();
    _selected = nullptr;
}

void StructureSelector::showSelection() {
    const quarlo::Footprint ground = _selected->getCellSize();
    const int widest = std::max(ground.width, ground.height);
    const int width = widest + 1 - widest % 2;
    for (const auto& object :
         mapController().getMap().getObjectsBelowCell(_selected->getCellPos(), fadeDistance, width)) {
        const auto structure = std::dynamic_pointer_cast<Structure>(object);
        if (!structure || structure == _selected) continue;
        structure->fade(false);
        _inFront.push_back(structure);
    }
    _selected->standOut(true);
}

void StructureSelector::hideSelection() {
    for (const auto& hidden : std::exchange(_inFront, {})) {
        if (const auto structure = hidden.lock()) structure->fade(true);
    }
    _selected->standOut(false);
}

void StructureSelector::deselectIfSelected(const Structure& structure) {
    if (_selected.get() == &structure) deselect();
}

}  // namespace vandrel
