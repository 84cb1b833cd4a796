#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/skeleton/SkeletonModel.h"
#include "quarlo/animation/AnimationController.h"
#include "quarlo/map/DrawableDescription.h"
#include "quarlo/particles/Particle.h"
#include "quarlo/rig/SkeletonObject.h"

#include <memory>
#include <vector>

namespace quarlo {

/// One of the things that make up a drawable on the map: a picture, a skeleton, an animated figure or
/// particles.
class DrawnLayer {
public:
    explicit DrawnLayer(const LayerDescription& description)
        : _id(description.id), _priority(description.priority) {}
    virtual ~DrawnLayer() = default;

    [[nodiscard]] const std::string& id() const { return _id; }
    /// What its place is linked to a parent by.
    [[nodiscard]] virtual pelk::Node& node() = 0;
    /// Takes the priority of the whole drawable; the layer's own is added.
    void setPriority(double priority) { rank(priority + _priority); }
    virtual void setVisible(bool visible) = 0;
    virtual void update(double /*seconds*/) {}
    [[nodiscard]] virtual bool contains(pelk::Vec2 /*world*/, double /*margin*/) const { return false; }

    // nullptr where the layer is of another kind.
    [[nodiscard]] virtual SkeletonObject* skeleton() { return nullptr; }
    [[nodiscard]] virtual AnimationController* figure() { return nullptr; }
    [[nodiscard]] virtual pelk::Prop* image() { return nullptr; }
    [[nodiscard]] virtual Particle* particle() { return nullptr; }

private:
    virtual void rank(double priority) = 0;

    std::string _id;
    double _priority;
};

[[nodiscard]] std::vector<AnimationPart> redressed(std::vector<AnimationPart> parts,
                                                   const FigureParts& others);

/// `parts` dress an animated figure; the others need none.
[[nodiscard]] std::unique_ptr<DrawnLayer> makeDrawnLayer(const std::shared_ptr<pelk::Layer>& layer,
                                                         const LayerDescription& description,
                                                         const std::vector<AnimationPart>& parts);

}  // namespace quarlo
