#include "vandrel/game/map/manipulators/StreetObjectSelector.h"

#include "pelk/base/findValue.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"

#include <map>
#include <string_view>

namespace vandrel {
namespace {

using quarlo::GameObject;

/// Weights by kind: of several objects under the finger the one with the greatest weight answers the tap.
int weightOf(const std::string& id) {
    static const std::map<std::string_view, int> ID_WEIGHT = {{"building_complete_bubble", 6},
                                                              {"coin_bubble", 5},
                                                              {"upgrade_bubble", 4},
                                                              {"parade_mission_bubble", 3},
                                                              {"friend_bubble", 3},
                                                              {"open_chat_bubble", 3},
                                                              {"Roadworks", 2},
                                                              {"Protesters", 1},
                                                              {"decay_bubble", 1}};
    return pelk::findValue(ID_WEIGHT, id).value_or(0);
}

/// nullptr when nothing there answers. Of equal ones the uppermost does.
Touchable* findTouched(const pelk::Layer& layer, pelk::Vec2 world, const std::string& onlyId) {
    Touchable* heaviest = nullptr;
    int weight = 0;
    for (const pelk::Prop* prop : layer.propsAt(world)) {
        GameObject* object = GameObject::ownerOf(*prop);
        auto* touchable = dynamic_cast<Touchable*>(object);
        if (!touchable || !object->isVisible() || !touchable->isTouchable()) continue;
        if (!onlyId.empty() && object->getId() != onlyId) continue;
        if (weightOf(object->getId()) <= weight) continue;
        weight = weightOf(object->getId());
        heaviest = touchable;
    }
    return heaviest;
}

}  // namespace

StreetObjectSelector::StreetObjectSelector() { getMapController().addSelector(*this); }
StreetObjectSelector::~StreetObjectSelector() { getMapController().removeSelector(*this); }

bool StreetObjectSelector::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    if (touch->isHandled() || touch->isCamera() || touch->getType() != quarlo::Touch::Type::up) return false;
    if (_locks.isLocked() && _targetId.empty()) return false;
    if (!getStructureSelector().isEnabled()) return false;

    const StructureMap& map = getMapController().getMap();
    const pelk::Vec2 world = touch->getWorldPosition(*map.getObjectLayer());
    if (Touchable* object = findTouched(*map.getObjectLayer(), world, _targetId)) {
        object->onTouch();
        return true;
    }
    const quarlo::Cell cell = map.getGeometry().getCellPosFromWorld(world);
    for (const Area& area : _areas) {
        if (!area.isInBounds(cell)) continue;
        area.onTouch();
        return true;
    }
    return false;
}

}  // namespace vandrel
