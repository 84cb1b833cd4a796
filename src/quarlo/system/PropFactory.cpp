/*
 * Builds skeletons, frame animations and particle effects and hands each over as a `unique_ptr`.
 * For skeletons the rig's runtime decides the class: extended rigs become a `RigObject`, script
 * ones a `ScriptSkeletonObject` and the rest a `PELKSkeletonObject`. The `AnySkeleton` form
 * settles the extended case itself and passes everything else to the `SkeletonObject` form. Both
 * read `description.rig` without a check, so it must be set.
 */
#include "quarlo/system/PropFactory.h"

#include "pelk/base/guard.h"
#include "quarlo/rig/PELKSkeletonObject.h"
#include "quarlo/rig/RigObject.h"
#include "quarlo/rig/ScriptSkeletonObject.h"

#include <utility>

namespace quarlo::PropFactory {

template <>
std::unique_ptr<AnySkeleton> skeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                                            RigCallbacks callbacks) {
    if (description.rig->runtime == RigRuntime::extended) {
        return std::make_unique<RigObject>(std::move(layer), description.rig);
    }
    // The specialization called here is defined further down, which works only because the header
    // declares it.
    return skeletonObject<SkeletonObject>(std::move(layer), std::move(description), std::move(callbacks));
}

template <>
std::unique_ptr<SkeletonObject> skeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                                               RigCallbacks callbacks) {
    const RigRuntime runtime = description.rig->runtime;
    // An extended rig fails `expect`, which makes the left side true, so it still gets an object,
    // a `ScriptSkeletonObject`. A script rig passes `expect` and is caught by the second test.
    if (!pelk::expect(runtime != RigRuntime::extended, "RigObject shows extended skeletons") ||
        runtime == RigRuntime::script) {
        return std::make_unique<ScriptSkeletonObject>(std::move(layer), std::move(description),
                                                      std::move(callbacks));
    }
    return std::make_unique<PELKSkeletonObject>(std::move(layer), std::move(description),
                                                std::move(callbacks));
}

std::unique_ptr<AnimationController> frameAnimation(const std::shared_ptr<pelk::Layer>& layer,
                                                    AnimationController::Options description,
                                                    const std::vector<AnimationPart>& parts) {
    return std::make_unique<AnimationController>(*layer, std::move(description), parts);
}

std::unique_ptr<Particle> particleObject(std::shared_ptr<pelk::Layer> layer,
                                         const ParticleDescription& description) {
    auto particle = std::make_unique<Particle>(std::move(layer));
    particle->load(description.file);
    particle->setScl(description.scale);
    particle->prop.setLoc(description.offset);
    return particle;
}

}  // namespace quarlo::PropFactory
