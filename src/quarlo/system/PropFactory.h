#pragma once

#include "quarlo/animation/AnimationController.h"
#include "quarlo/particles/Particle.h"
#include "quarlo/rig/AnySkeleton.h"
#include "quarlo/rig/SkeletonObject.h"
#include "quarlo/system/ImageProp.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

struct ParticleDescription {
    /// Bundle name of the effect.
    std::string file;
    double scale = 1;
    pelk::Vec2 offset{};
};

/// Turns descriptions into what can be drawn.
struct PropFactory {
    static constexpr const char* kClassName = "quarlo.system.PropFactory";

    /// Without a layer it waits to be inserted into one.
    [[nodiscard]] static std::shared_ptr<pelk::Prop> imageObject(const std::shared_ptr<pelk::Layer>& layer,
                                                                 const ImageDescription& image);
    /// Of the runtime that the settings name. Those of the extended one have no use for the callbacks.
    [[nodiscard]] static std::unique_ptr<AnySkeleton> skeletonObject(std::shared_ptr<pelk::Layer> layer,
                                                                     RigDescription description,
                                                                     RigCallbacks callbacks = {});
    [[nodiscard]] static std::unique_ptr<AnimationController> frameAnimation(
        const std::shared_ptr<pelk::Layer>& layer, AnimationController::Options description,
        const std::vector<AnimationPart>& parts);
    /// It isn't started yet.
    [[nodiscard]] static std::unique_ptr<Particle> particleObject(std::shared_ptr<pelk::Layer> layer,
                                                                  const ParticleDescription& particle);
};

}  // namespace quarlo
