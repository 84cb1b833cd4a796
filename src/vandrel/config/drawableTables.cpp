#include "vandrel/config/drawableTables.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {
namespace {

/// An object gives each animation the name that the game calls it by; a list adds animations under their own.
void readAnimations(TableRow& row, std::map<std::string, std::string>& animations) {
    if (!row.isList("animations")) return row.read("animations", animations);
    std::vector<std::string> names;
    row.read("animations", names);
    for (const std::string& name : names) animations[name] = name;
}

quarlo::SkeletonLayer readSkeletonLayer(TableRow& row) {
    quarlo::SkeletonLayer skeleton;
    row.require("skeleton", skeleton.file);
    row.read("atlas", skeleton.atlas);
    row.read("skin", skeleton.skin);
    row.read("scale", skeleton.scale);
    readAnimations(row, skeleton.animations);
    row.read("text_box_scale", skeleton.textBoxScale);
    row.read("needs_animation_callback", skeleton.needsAnimationCallback);
    row.read("skip_anim_start", skeleton.skipAnimationStart);

    row.read("flip_x", skeleton.flipX);
    row.read("flip_y", skeleton.flipY);
    return skeleton;
}

quarlo::FrameAnimationLayer readFrameAnimationLayer(TableRow& row) {
    quarlo::FrameAnimationLayer animation;
    row.require("frame_animation", animation.file);
    row.require("size", animation.size);
    row.read("strong_shader_cache", animation.strongShaderCache);
    return animation;
}

quarlo::ParticleLayer readParticleLayer(TableRow& row) {
    quarlo::ParticleLayer particle;
    row.require("particle", particle.file);
    row.read("scale", particle.scale);
    row.read("emitter_angle", particle.emitterAngle);
    row.read("stop_emit_time", particle.stopEmitTime);
    row.read("destroy_time", particle.destroyTime);
    return particle;
}

quarlo::ImageLayer readImageLayer(TableRow& row) {
    quarlo::ImageLayer image;
    row.require("texture", image.texture);
    row.require("size", image.size);
    row.read("pivot", image.pivot);
    return image;
}

}  // namespace

void readLayer(TableRow& row, quarlo::LayerDescription& layer) {
    row.read("id", layer.id);
    row.read("offset", layer.offset);
    row.read("priority", layer.priority);

    if (row.has("skeleton")) {
        layer.kind = readSkeletonLayer(row);
    } else if (row.has("frame_animation")) {
        layer.kind = readFrameAnimationLayer(row);
    } else if (row.has("particle")) {
        layer.kind = readParticleLayer(row);
    } else {
        layer.kind = readImageLayer(row);
    }
}

void readDrawable(TableRow& row, quarlo::DrawableDescription& drawable) {
    if (!row.has("layers")) return readLayer(row, drawable.layers.emplace_back());
    row.readRows("layers", [&](TableRow& layer) { readLayer(layer, drawable.layers.emplace_back()); });
}

void readRotation(TableRow& row, quarlo::MapObjectRotation& rotation) {
    row.require("size", rotation.size);
    row.read("cells", rotation.cells);
    readDrawable(row, rotation.look);
}

}  // namespace vandrel
