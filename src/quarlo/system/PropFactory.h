#pragma once

#include "quarlo/animation/AnimationController.h"
#include "quarlo/particles/Particle.h"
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

/// Turns descriptions into what can be drawn. `imageObject` stands in ImageProp.h, for who needs no more.
namespace PropFactory {

/// Of the runtime that the settings name. `Kind` is `SkeletonObject` for who wants all that script and native
/// skeletons can do; extended ones answer to `AnySkeleton` alone, and have no use for the callbacks.
template <class Kind = AnySkeleton>
[[nodiscard]] std::unique_ptr<Kind> skeletonObject(std::shared_ptr<pelk::Layer> layer,
                                                   RigDescription description, RigCallbacks callbacks = {});
template <>
[[nodiscard]] std::unique_ptr<AnySkeleton> skeletonObject(std::shared_ptr<pelk::Layer> layer,
                                                          RigDescription description, RigCallbacks callbacks);
template <>
[[nodiscard]] std::unique_ptr<SkeletonObject> skeletonObject(std::shared_ptr<pelk::Layer> layer,
                                                             RigDescription description,
                                                             RigCallbacks callbacks);

[[nodiscard]] std::unique_ptr<AnimationController> frameAnimation(const std::shared_ptr<pelk::Layer>& layer,
                                                                  AnimationController::Options description,
                                                                  const std::vector<AnimationPart>& parts);
/// Makes an effect, which isn't started yet.
[[nodiscard]] std::unique_ptr<Particle> particleObject(std::shared_ptr<pelk::Layer> layer,
                                                       const ParticleDescription& description);

}  // namespace PropFactory
}  // namespace quarlo
