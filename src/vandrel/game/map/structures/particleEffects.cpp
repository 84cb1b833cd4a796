#include "vandrel/game/map/structures/particleEffects.h"

#include "pelk/base/findValue.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Structure.h"

namespace vandrel {
namespace {

using quarlo::Cell;

constinit const quarlo::Logger effectsLog("vandrel.game.map.structures.particleEffects");

/// Seconds after which no particle of any effect is left.
constexpr double longestEffect = 10;

/// Directions in which dust flies off a border cell, in degrees; corners have two.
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

/// Starts an effect of the tables; nullptr when they don't have it. `place` from the parent's, if there is
/// one.
std::shared_ptr<quarlo::GameObject> start(const std::string& name, pelk::Vec2 place,
                                          pelk::Node* parent = nullptr, std::optional<double> angle = {}) {
    const auto* found = findEffect(name);
    if (!found) return nullptr;
    quarlo::DrawableDescription look = *found;
    for (quarlo::LayerDescription& layer : look.layers) {
        auto* particles = std::get_if<quarlo::ParticleLayer>(&layer.kind);
        if (particles && angle) particles->emitterAngle = {*angle, *angle};
    }
    const auto effect = std::make_shared<quarlo::GameObject>(getMapController().getMap().getObjectLayer());
    effect->getProp().setParent(parent);
    effect->getProp().setLoc(place);
    effect->loadConfig(name, look);  // the first particles fly at once
    pelk::performAfterDelay(longestEffect, [effect] { effect->destroy(); });
    return effect;
}

}  // namespace

const quarlo::DrawableDescription* findEffect(const std::string& name) {
    const auto* found = pelk::findIn(tables().overlays.particles, name);
    if (!found) effectsLog.once(quarlo::LogLevel::error, "There is no effect named", name);
    return found;
}

void playEffect(const char* name, Structure& structure, const EffectPlace& place) {
    if (structure.isDestroyed()) return;
    const auto effect = start(name, place.offset, &structure.getProp(), place.angle);
    if (effect) effect->setPriority(structure.getPriority() + place.above);
}

void playEffect(const std::string& name, pelk::Vec2 place, double priority) {
    if (const auto effect = start(name, place)) effect->setPriority(priority);
}

void playDustRing(Structure& structure) {
    const quarlo::MapGeometry& geometry = getMapController().getMap().getGeometry();
    const quarlo::Footprint ground = structure.getCellSize();
    quarlo::forEachCell({}, ground, [&](Cell cell) {
        const pelk::Vec2 middle =
            geometry.getOffsetFromCell(cell) + pelk::Vec2{0, geometry.getCellSize().height / 2};
        for (const double angle : dustAngles(cell, ground))
            playEffect("building_demolish_dust", structure, {.offset = middle, .angle = angle});
    });
}

}  // namespace vandrel
