#pragma once

#include "quarlo/map/MapObject.h"

namespace vandrel {

/// Building work around a structure that stays in sight: scaffolding with a printed cloth, builders, and a
/// crane on the roof. Stalls have no crane.
class BuildingSite : public quarlo::GameObject {
public:
    /// On the coloring layer it has a light of its own: where people build the town is never grey.
    BuildingSite(quarlo::MapObject& structure, pelk::Layer& coloringLayer);

    /// From the structure's place to the crane's hook. Without a crane it is a point over the stall.
    [[nodiscard]] pelk::Vec2 getHook() const { return _hook; }

private:
    pelk::Vec2 _hook;
    pelk::Prop _light;
};

}  // namespace vandrel
