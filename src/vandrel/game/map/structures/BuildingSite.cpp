#include "vandrel/game/map/structures/BuildingSite.h"

#include "quarlo/map/Map.h"
#include "quarlo/system/ImageProp.h"
#include "vandrel/game/map/structures/Wrapping.h"

#include <algorithm>
#include <string>

namespace vandrel {
namespace {

constexpr const char* atlas = "buildings/works.atlas";

}  // namespace

BuildingSite::BuildingSite(quarlo::MapObject& structure, pelk::Layer& coloringLayer)
    : GameObject(structure.getLayer()) {
    const pelk::Vec2 middle = structure.getMap()->getGeometry().middleOf(structure.getCellSize());
    const quarlo::Footprint ground = structure.getCellSize();
    const int cells = std::clamp(std::min(ground.width, ground.height), 1, 4);
    quarlo::DrawableDescription look;
    if (cells > 1) {
        // Larger houses have larger cranes. The hook is where the drawing has it.
        const double size = 0.9 + 0.13 * cells;
        const pelk::Vec2 roof{6.0 * cells, 0.62 * heightOfHouse(structure)}, hook{-118, 92};
        look.layers.push_back({.id = "crane",
                               .offset = roof,
                               .kind = quarlo::SkeletonLayer{
                                   .file = "buildings/works/crane.json", .atlas = atlas, .scale = size}});
        _hook = middle + roof + hook * size;
    } else {
        constexpr double overStall = 320;
        _hook = {0, overStall};
    }
    look.layers.push_back(
        {.id = "site",
         .priority = 0.1,
         .kind = quarlo::SkeletonLayer{.file = "buildings/works/site_" + std::to_string(cells) + ".json",
                                       .atlas = atlas}});
    loadConfig("building_site", look);
    getProp().setParent(&structure.getProp());
    getProp().setLoc(middle);
    setPriority(structure.getPriority());
    setVisible(structure.isVisible());

    const double height = heightOfHouse(structure);
    quarlo::showImage(_light, {.textures = {"particles/opening/pale.png"},
                               .size = {(cells + 1) * 200.0, cells * 140.0 + 1.6 * height},
                               .offset = {0, height * 0.5}});
    _light.setColor(0, 0, 0);
    _light.setParent(&getProp());
    coloringLayer.insert(_light);
}

}  // namespace vandrel
