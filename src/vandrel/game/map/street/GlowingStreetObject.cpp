#include "vandrel/game/map/street/GlowingStreetObject.h"

#include <utility>

namespace vandrel {

GlowingStreetObject::GlowingStreetObject(std::shared_ptr<pelk::Layer> layer,
                                         std::shared_ptr<pelk::Layer> coloringLayer)
    : StreetObject(std::move(layer)), _glow(std::move(coloringLayer)) {
    _glow.shineAround(*this);
}

void GlowingStreetObject::destroy() {
    StreetObject::destroy();
    _glow.destroy();
}

}  // namespace vandrel
