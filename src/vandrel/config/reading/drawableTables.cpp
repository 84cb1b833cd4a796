#include "vandrel/config/reading/drawableTables.h"

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

constexpr int openStreet = 4;

/// Animations written as an object go by the names that the game calls them; those in a list keep their own.
void readAnimations(TableRow& row, std::map<std::string, std::string>& animations) {
    if (!row.isList("animations")) return row.read("animations", animations);
    std::vector<std::string> names;
    row.read("animations", names);
    for (const std::string& name : names) animations[name] = name;
}

quarlo::SkeletonLayer readSkeletonLayer(TableRow& row) {
    quarlo::SkeletonLayer skeleton;
    row.require("skeleton", skeleton.file);
    row.read({{"atlas", skeleton.atlas},
              {"skin", skeleton.skin},
              {"scale", skeleton.scale},
              {"text_box_scale", skeleton.textBoxScale},
              {"needs_animation_callback", skeleton.needsAnimationCallback},
              {"skip_anim_start", skeleton.skipAnimationStart},
              {"flip_x", skeleton.flipX},
              {"flip_y", skeleton.flipY}});
    readAnimations(row, skeleton.animations);
    return skeleton;
}

quarlo::FrameAnimationLayer readFrameAnimationLayer(TableRow& row) {
    quarlo::FrameAnimationLayer animation;
    row.require({{"frame_animation", animation.file}, {"size", animation.size}});
    row.read({{"extra_offset", animation.extraOffset},
              {"strong_shader_cache", animation.strongShaderCache},
              {"animation", animation.animation},
              {"play_once", animation.playOnce}});
    return animation;
}

quarlo::ParticleLayer readParticleLayer(TableRow& row) {
    quarlo::ParticleLayer particle;
    row.require("particle", particle.file);
    row.read({{"scale", particle.scale},
              {"emitter_angle", particle.emitterAngle},
              {"stop_emit_time", particle.stopEmitTime},
              {"destroy_time", particle.destroyTime}});
    return particle;
}

/// One name; or a list of them, for a shader that takes several.
void readTextures(TableRow& row, quarlo::ImageLayer& image) {
    if (!row.isList("texture")) return row.require("texture", image.texture);
    row.read("texture", image.moreTextures);
    if (image.moreTextures.empty()) return row.refuse("texture", "needs a name");
    image.texture = image.moreTextures.front();
    image.moreTextures.erase(image.moreTextures.begin());
}

void readColor(TableRow& row, std::optional<pelk::Color>& color) {
    std::vector<double> given;
    row.read("color", given);
    if (given.empty()) return;
    if (given.size() != 4) return row.refuse("color", "needs red, green, blue and alpha");
    const auto part = [&given](std::size_t i) { return static_cast<float>(given[i]); };
    color = {part(0) * part(3), part(1) * part(3), part(2) * part(3), part(3)};
}

quarlo::ImageLayer readImageLayer(TableRow& row) {
    quarlo::ImageLayer image;
    readTextures(row, image);
    row.require("size", image.size);
    row.read({{"pivot", image.pivot}, {"scale", image.scale}, {"wrap", image.wrap}, {"name", image.name}});
    readColor(row, image.color);
    return image;
}

}  // namespace

void readFields(TableRow& row, quarlo::LayerDescription& layer) {
    row.read({{"id", layer.id}, {"offset", layer.offset}, {"priority", layer.priority}});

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

static void readFields(TableRow& row, quarlo::FigureParts& figure) {
    std::vector<std::vector<double>> colors;
    std::vector<std::string> shaders;
    row.read({{"parts", figure.parts}, {"colors", colors}, {"shaders", shaders}});
    for (const std::vector<double>& color : colors) {
        if (color.size() < 4 || color.size() > 5)
            return row.refuse("colors", "need four numbers each, and that of a palette");
        const int palette = color.size() == 5 ? static_cast<int>(color[4]) : 0;
        figure.colors.push_back({.color = {color[0], color[1], color[2], color[3]}, .palette = palette});
    }
    const std::map<std::string, quarlo::Recolor> known = {{"", quarlo::Recolor::none},
                                                          {"hsv", quarlo::Recolor::hsv},
                                                          {"lightness", quarlo::Recolor::lightness},
                                                          {"saturation", quarlo::Recolor::saturation}};
    for (const std::string& shader : shaders) {
        const auto found = known.find(shader);
        if (found == known.end()) return row.refuse("shaders", "has no " + shader);
        figure.shaders.push_back(found->second);
    }
}

void readFields(TableRow& row, quarlo::DrawableDescription& drawable) {
    row.read("parts_map", drawable.partsMap);
    if (row.has("layers")) {
        row.read({{"layers", drawable.layers}, {"scale", drawable.scale}});
    } else {
        readFields(row, drawable.layers.emplace_back());
    }
}

void readFields(TableRow& row, quarlo::MapObjectRotation& rotation) {
    row.require("size", rotation.size);
    row.read("cells", rotation.cells);
    readFields(row, rotation.look);
}

/// One of several looks.
struct ObjectVariation {
    std::vector<quarlo::MapObjectRotation> rotations;
};

static void readFields(TableRow& row, ObjectVariation& variation) {
    row.require("rotations", variation.rotations);
    if (variation.rotations.empty()) row.refuse("rotations", "need an entry");
}

static void readVariations(TableRow& row, quarlo::MapObjectDescription& object) {
    std::vector<ObjectVariation> variations;
    row.require("variations", variations);
    if (variations.empty()) row.refuse("variations", "need an entry");
    for (ObjectVariation& variation : variations) object.variations.push_back(std::move(variation.rotations));
}

void readRotations(TableRow& row, quarlo::MapObjectDescription& object) {
    if (row.has("variations")) return readVariations(row, object);
    auto& rotations = object.variations.emplace_back();
    row.require("rotations", rotations);
    if (rotations.empty()) row.refuse("rotations", "need an entry");
}

std::vector<std::vector<quarlo::MapObjectRotation>> pictureOnStreet(const std::string& texture,
                                                                    pelk::Size size) {
    quarlo::LayerDescription layer{.offset = {0, 50},
                                   .kind = quarlo::ImageLayer{.texture = texture, .size = size}};
    return {{{.size = {1, 1}, .cells = {openStreet}, .look = {.layers = {std::move(layer)}}}}};
}

}  // namespace vandrel
