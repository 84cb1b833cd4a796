#pragma once

#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/street/StreetObject.h"

namespace vandrel {

/// Colours the ground around it, so that a parade sees it from afar where the city lies grey.
class GlowingStreetObject : public StreetObject {
public:
    GlowingStreetObject(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer);

    void destroy() override;

private:
    FunCircle _glow;
};

}  // namespace vandrel
