#include "quarlo/map/DrawnLayer.h"

#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/system/ImageProp.h"

namespace quarlo {
namespace {

class DrawnImage : public DrawnLayer {
public:
    DrawnImage(pelk::Layer& layer, const LayerDescription& description, const ImageLayer& kind)
        : DrawnLayer(description) {
        showImage(_prop, {.textures = {kind.texture},
                          .size = kind.size,
                          .offset = description.offset,
                          .pivot = kind.pivot});
        layer.insert(_prop);
    }

    [[nodiscard]] pelk::Node& node() override { return _prop; }
    void setVisible(bool visible) override { _prop.setVisible(visible); }
    [[nodiscard]] bool contains(pelk::Vec2 world, double margin) const override {
        return _prop.inside(world, margin);
    }
    [[nodiscard]] pelk::Prop* image() override { return &_prop; }

private:
    void rank(double priority) override { _prop.setPriority(priority); }

    pelk::Prop _prop;
};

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
        : DrawnLayer(description), _skeleton(SkeletonObject::create(layer, rigOf(description, kind))) {
        _skeleton->position({});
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
        return _skeleton->isAtPoint(_skeleton->getLayer()->worldToWnd(world), margin);
    }
    [[nodiscard]] SkeletonObject* skeleton() override { return _skeleton.get(); }

private:
    void rank(double priority) override { _skeleton->setPriority(priority); }

    std::unique_ptr<SkeletonObject> _skeleton;
};

class DrawnFigure : public DrawnLayer {
public:
    DrawnFigure(pelk::Layer& layer, const LayerDescription& description, const FrameAnimationLayer& kind,
                const std::vector<AnimationPart>& parts)
        : DrawnLayer(description),
          _figure(layer,
                  {.file = kind.file,
                   .size = kind.size,
                   .offset = description.offset,
                   .extraOffset = kind.extraOffset},
                  parts) {}

    [[nodiscard]] pelk::Node& node() override { return _figure.getTransformProp(); }
    void setVisible(bool visible) override { _figure.setVisible(visible); }
    void update(double seconds) override { _figure.update(seconds); }
    [[nodiscard]] AnimationController* figure() override { return &_figure; }

private:
    void rank(double priority) override { _figure.setPriority(priority); }

    AnimationController _figure;
};

class DrawnParticle : public DrawnLayer {
public:
    DrawnParticle(const std::shared_ptr<pelk::Layer>& layer, const LayerDescription& description,
                  const ParticleLayer& kind)
        : DrawnLayer(description), _particle(layer) {
        _particle.load(kind.file);
        _particle.setScl(kind.scale);
        _particle.prop.setLoc(description.offset);
        if (kind.emitterAngle) _particle.setEmitterAngle(kind.emitterAngle->x, kind.emitterAngle->y);
        _particle.start();
    }

    [[nodiscard]] pelk::Node& node() override { return _particle.prop; }
    void setVisible(bool visible) override { _particle.setVisible(visible); }
    [[nodiscard]] Particle* particle() override { return &_particle; }

private:
    void rank(double priority) override { _particle.setPriority(priority); }

    Particle _particle;
};

}  // namespace

std::unique_ptr<DrawnLayer> makeDrawnLayer(const std::shared_ptr<pelk::Layer>& layer,
                                           const LayerDescription& description,
                                           const std::vector<AnimationPart>& parts) {
    if (const auto* image = std::get_if<ImageLayer>(&description.kind)) {
        return std::make_unique<DrawnImage>(*layer, description, *image);
    }
    if (const auto* skeleton = std::get_if<SkeletonLayer>(&description.kind)) {
        return std::make_unique<DrawnSkeleton>(layer, description, *skeleton);
    }
    if (const auto* figure = std::get_if<FrameAnimationLayer>(&description.kind)) {
        return std::make_unique<DrawnFigure>(*layer, description, *figure, parts);
    }
    return std::make_unique<DrawnParticle>(layer, description, std::get<ParticleLayer>(description.kind));
}

}  // namespace quarlo
