/*
 * Turns the description of a layer into an object that shows it. makeDrawnLayer picks a DrawnLayer
 * class by the kind held in the variant; that class has PropFactory build the prop, skeleton,
 * figure or particle on the given pelk::Layer and keeps the result. From then on visibility,
 * priority and node go through the common interface, while an accessor such as skeleton() hands
 * out the concrete object. redressed is a separate step for figures: it swaps names, recolouring
 * and tints in a list of parts of the type that makeDrawnLayer takes.
 */
#include "quarlo/map/DrawnLayer.h"

#include "quarlo/base/strings.h"
#include "quarlo/config/Config.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/system/PropFactory.h"

#include <type_traits>

namespace quarlo {
namespace {

ImageDescription imageOf(const LayerDescription& description, const ImageLayer& kind) {
    // The layer's own texture must stay first; those for the other texture units follow in their
    // given order.
    std::vector<std::string> textures = {kind.texture};
    textures.insert(textures.end(), kind.moreTextures.begin(), kind.moreTextures.end());
    return {.textures = std::move(textures),
            .size = kind.size,
            .scale = kind.scale,
            .offset = description.offset,
            .pivot = kind.pivot,
            .wrap = kind.wrap,
            .color = kind.color,
            .name = kind.name};
}

class DrawnImage : public DrawnLayer {
public:
    DrawnImage(const std::shared_ptr<pelk::Layer>& layer, const LayerDescription& description,
               const ImageLayer& kind)
        : DrawnLayer(description), _prop(PropFactory::imageObject(layer, imageOf(description, kind))) {}

    [[nodiscard]] pelk::Node& node() override { return *_prop; }
    void setVisible(bool visible) override { _prop->setVisible(visible); }
    [[nodiscard]] bool contains(pelk::Vec2 world, double margin) const override {
        return _prop->inside(world, margin);
    }
    [[nodiscard]] pelk::Prop* image() override { return _prop.get(); }

private:
    // Hands the number on unchanged, as the other classes here do; the priority in the description
    // isn't added at this point.
    void rank(double priority) override { _prop->setPriority(priority); }

    std::shared_ptr<pelk::Prop> _prop;
};

// Whether an atlas is set decides the runtime: with one the rig is native, without one it is a
// script rig and the atlas name is left empty.
RigDescription rigOf(const LayerDescription& description, const SkeletonLayer& kind) {
    RigDescription result{.rig = rig({.file = kind.file,
                                      .atlas = kind.atlas.value_or(""),
                                      .runtime = kind.atlas ? RigRuntime::native : RigRuntime::script,
                                      .scale = kind.scale,
                                      .skin = kind.skin,
                                      .flip = {kind.flipX, kind.flipY},
                                      .animations = kind.animations,
                                      .textboxscale = kind.textBoxScale,
                                      .needsAnimationCallback = kind.needsAnimationCallback,
                                      .skipAnimStart = kind.skipAnimationStart,
                                      .id = description.id}),
                          .offset = description.offset};
    return result;
}

class DrawnSkeleton : public DrawnLayer {
public:
    DrawnSkeleton(const std::shared_ptr<pelk::Layer>& layer, const LayerDescription& description,
                  const SkeletonLayer& kind)
        : DrawnLayer(description),
          _skeleton(PropFactory::skeletonObject<SkeletonObject>(layer, rigOf(description, kind))) {
        // The layer's offset is already part of the rig description, so no further one is given
        // here.
        _skeleton->position({});
        // Started at once, so a new skeleton plays until setVisible(false) stops it.
        _skeleton->start();
    }

    [[nodiscard]] pelk::Node& node() override { return _skeleton->getMainProp(); }
    void setVisible(bool visible) override {
        // Out of view it stands still, which costs nothing.
        visible ? _skeleton->start() : _skeleton->stop();
        _skeleton->setVisible(visible);
    }
    // It plays by itself while it is started.
    [[nodiscard]] bool contains(pelk::Vec2 world, double margin) const override {
        // isAtPoint is asked in window coordinates, so the world point is converted through the
        // skeleton's layer first; the margin is passed on unconverted.
        return _skeleton->isAtPoint(_skeleton->getLayer()->worldToWnd(world), margin);
    }
    [[nodiscard]] SkeletonObject* skeleton() override { return _skeleton.get(); }

private:
    void rank(double priority) override { _skeleton->setPriority(priority); }

    std::unique_ptr<SkeletonObject> _skeleton;
};

// Unlike a skeleton, a figure is moved on by update, with the seconds to advance. Hiding it
// doesn't hold back those calls: whoever wants it to pause must stop making them.
class DrawnFigure : public DrawnLayer {
public:
    DrawnFigure(const std::shared_ptr<pelk::Layer>& layer, const LayerDescription& description,
                const FrameAnimationLayer& kind, const std::vector<AnimationPart>& parts)
        : DrawnLayer(description),
          _figure(PropFactory::frameAnimation(layer,
                                              {.file = kind.file,
                                               .size = kind.size,
                                               .offset = description.offset,
                                               .extraOffset = kind.extraOffset,
                                               .playOnce = kind.playOnce,
                                               .animation = kind.animation,
                                               .strongShaderCache = kind.strongShaderCache},
                                              parts)) {}

    [[nodiscard]] pelk::Node& node() override { return _figure->getTransformProp(); }
    void setVisible(bool visible) override { _figure->setVisible(visible); }
    void update(double seconds) override { _figure->update(seconds); }
    [[nodiscard]] AnimationController* figure() override { return _figure.get(); }

private:
    void rank(double priority) override { _figure->setPriority(priority); }

    std::unique_ptr<AnimationController> _figure;
};

class DrawnParticle : public DrawnLayer {
public:
    DrawnParticle(const std::shared_ptr<pelk::Layer>& layer, const LayerDescription& description,
                  const ParticleLayer& kind)
        : DrawnLayer(description),
          _particle(PropFactory::particleObject(
              layer, {.file = kind.file, .scale = kind.scale, .offset = description.offset})) {
        // Both settings are optional, and one that isn't set leaves the particle as the factory
        // made it. destroyTime concerns the whole drawable, so it isn't applied to this layer.
        if (kind.emitterAngle) _particle->setEmitterAngle(kind.emitterAngle->x, kind.emitterAngle->y);
        if (kind.stopEmitTime) _particle->setDuration(*kind.stopEmitTime);
    }

    [[nodiscard]] pelk::Node& node() override { return _particle->prop; }
    void setVisible(bool visible) override { _particle->setVisible(visible); }
    [[nodiscard]] Particle* particle() override { return _particle.get(); }

private:
    void rank(double priority) override { _particle->setPriority(priority); }

    std::unique_ptr<Particle> _particle;
};

// Reads part.recolor to decide what the four numbers mean, so the recolouring must be settled
// before this is called.
void paint(AnimationPart& part, const FigureParts::Tint& tint) {
    const auto& [red, green, blue, alpha] = tint.color;
    if (part.recolor == Recolor::hsv) {
        // Hue, saturation and value aren't light intensities, so they go through the shader's own
        // conversion and skip the multiplication by alpha below.
        part.color = HSVShader::convertColor(red, green, blue, alpha);
        return;
    }
    // Colours are premultiplied: red 1, green 0.5, blue 0 at alpha 0.5 become 0.5, 0.25, 0 and
    // 0.5.
    part.color = {static_cast<float>(red * alpha), static_cast<float>(green * alpha),
                  static_cast<float>(blue * alpha), static_cast<float>(alpha)};
    if (part.recolor == Recolor::none) return;
    // Whatever isn't none, hsv or lightness ends up with the saturation palettes, and so would a
    // value newly added to Recolor.
    const char* const family = part.recolor == Recolor::lightness ? "lightness" : "saturation";
    // The configured name is a pattern: for palette 3 its "%d" becomes "3".
    part.palette = replaceAll(config().game.palettes[family], "%d", std::to_string(tint.palette));
}

}  // namespace

// Works on its own copy of the parts. Each list in others acts independently, and an empty one
// leaves that property alone: with shaders but no colors, a part gets a new recolouring and keeps
// its colour and palette.
std::vector<AnimationPart> redressed(std::vector<AnimationPart> parts, const FigureParts& others) {
    const auto entryOf = [](const auto& list, std::size_t i) {
        // A list that is too short is filled up with default entries; for a missing Tint that
        // means all four numbers at 1 and palette 0.
        return i < list.size() ? list[i] : std::decay_t<decltype(list[i])>{};
    };
    // Only the list of names sets the number of parts: two names for three parts drop the third,
    // four names add a default part. Surplus shaders or colors are ignored.
    if (!others.parts.empty()) parts.resize(others.parts.size());
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (!others.parts.empty()) parts[i].name = others.parts[i];
        // Must come before paint, which chooses between hsv, plain colour and palette by the new
        // recolouring.
        if (!others.shaders.empty()) parts[i].recolor = entryOf(others.shaders, i);
        if (!others.colors.empty()) paint(parts[i], entryOf(others.colors, i));
    }
    return parts;
}

// Only a frame animation uses parts; for the other kinds they are ignored.
std::unique_ptr<DrawnLayer> makeDrawnLayer(const std::shared_ptr<pelk::Layer>& layer,
                                           const LayerDescription& description,
                                           const std::vector<AnimationPart>& parts) {
    if (const auto* image = std::get_if<ImageLayer>(&description.kind)) {
        return std::make_unique<DrawnImage>(layer, description, *image);
    }
    if (const auto* skeleton = std::get_if<SkeletonLayer>(&description.kind)) {
        return std::make_unique<DrawnSkeleton>(layer, description, *skeleton);
    }
    if (const auto* figure = std::get_if<FrameAnimationLayer>(&description.kind)) {
        return std::make_unique<DrawnFigure>(layer, description, *figure, parts);
    }
    // The last kind is taken without a test. A kind added to the variant needs its own branch
    // above, or std::get throws std::bad_variant_access here.
    return std::make_unique<DrawnParticle>(layer, description, std::get<ParticleLayer>(description.kind));
}

}  // namespace quarlo
