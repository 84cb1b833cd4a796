#pragma once

#include "pelk/scene/Prop.h"
#include "quarlo/map/MapObject.h"

namespace vandrel {

/// The cloth and ribbon around a finished house that nobody has opened yet: as wide as its walls and as high
/// as its roof. It keeps its colours where the street has none.
class Wrapping {
public:
    /// Hides nothing: the house's own pictures are its owner's to hide.
    Wrapping(quarlo::MapObject& house, pelk::Layer& coloringLayer);

    void setPriority(double priority) { _cloth.setPriority(priority); }
    /// Around the middle of its ground.
    void squeeze(pelk::Vec2 scale) { _ground.setScl(scale); }

private:
    pelk::Node _ground;
    pelk::Prop _cloth, _light;
};

/// From the ground to its roof, in units of the map.
[[nodiscard]] double heightOfHouse(const quarlo::MapObject& house);

}  // namespace vandrel
