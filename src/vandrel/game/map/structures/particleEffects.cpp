#include "vandrel/game/map/structures/particleEffects.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Structure.h"

namespace vandrel {
namespace {

using quarlo::Cell;

/// Seconds after which nothing can be left of it.
constexpr double longestEffect = 10;

/// For the dust of a border cell; corners have two.
std::vector<double> dustAngles(Cell fromAnchor, quarlo::Footprint ground) {
    const bool right = fromAnchor.x == 0, left = fromAnchor.x == 1 - ground.width;
    const bool front = fromAnchor.y == 0, back = fromAnchor.y == ground.height - 1;
    if (left && back) return {110, 70};
    if (left && front) return {200, 160};
    if (right && front) return {290, 250};
    if (right && back) return {20, 340};
    if (right) return {315};
    if (front) return {225};
    if (left) return {135};
    if (back) return {45};
    return {};
}

}  // namespace

void playEffect(const char* name, Structure& structure, const EffectPlace& place) {
    const auto& effects = tables().overlays.particles;
    const auto found = effects.find(name);
    if (found == effects.end() || structure.isDestroyed()) return;
    quarlo::DrawableDescription look = found->second;
    for (quarlo::LayerDescription& layer : look.layers) {
        auto* particles = std::get_if<quarlo::ParticleLayer>(&layer.kind);
        if (particles && place.angle) particles->emitterAngle = {*place.angle, *place.angle};
    }
    const auto effect = std::make_shared<quarlo::GameObject>(structure.getLayer());
    effect->loadConfig(name, look);
    effect->getProp().setParent(&structure.getProp());
    effect->getProp().setLoc(place.offset);
    effect->setPriority(structure.getPriority() + place.above);
    pelk::after(longestEffect, [effect] { effect->destroy(); });
}

void playDustRing(Structure& structure) {
    const quarlo::MapGeometry& geometry = mapController().getMap().getGeometry();
    const quarlo::Footprint ground = structure.getCellSize();
    quarlo::forEachCell({}, ground, [&](Cell cell) {
        const pelk::Vec2 middle = geometry.offsetOf(cell) + pelk::Vec2{0, geometry.cellSize().height / 2};
        for (const double angle : dustAngles(cell, ground))
            playEffect("building_demolish_dust", structure, {.offset = middle, .angle = angle});
    });
}

}  // namespace vandrel
