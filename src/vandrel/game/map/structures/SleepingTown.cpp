#include "vandrel/game/map/structures/SleepingTown.h"

#include "quarlo/system/ImageProp.h"
#include "vandrel/game/base/paintedPictures.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Structure.h"

namespace vandrel {

SleepingTown::SleepingTown(Structure& mayorsHouse) {
    const pelk::Size circle{428, 338};
    constexpr double aboveLights = 1e5, wholeTown = 60;
    constexpr pelk::Vec2 house{2, 2.5}, aboveGround{0, 140};
    StructureMap& map = mapController().getMap();
    quarlo::showImage(_pale, {.textures = {"particles/opening/pale.png"}, .size = circle});
    quarlo::showImage(_light, {.textures = {"particles/opening/colour.png"}, .size = circle});
    _pale.setScl(wholeTown);
    _light.setScl(house);
    _light.setColor(0, 0, 0);
    _pale.setPriority(aboveLights);
    _light.setPriority(aboveLights + 1);
    const pelk::Vec2 middle = map.getGeometry().middleOf(mayorsHouse.getCellSize());
    for (pelk::Prop* prop : {&_pale, &_light}) {
        prop->setTransformParent(&mayorsHouse.getProp());
        prop->setLoc(middle + aboveGround);
        map.getColoringLayer()->insert(*prop);
    }
}

void SleepingTown::fade(float asleep) {
    _pale.setColor(faded(asleep));
    _light.setColor({0, 0, 0, asleep});
}

}  // namespace vandrel
