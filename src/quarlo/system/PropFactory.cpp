#include "quarlo/system/PropFactory.h"

#include "quarlo/rig/RigObject.h"

#include <utility>

namespace quarlo {

std::shared_ptr<pelk::Prop> PropFactory::imageObject(const std::shared_ptr<pelk::Layer>& layer,
                                                     const ImageDescription& image) {
    auto prop = std::make_shared<pelk::Prop>();
    showImage(*prop, image);
    if (layer) layer->insert(*prop);
    return prop;
}

std::unique_ptr<AnySkeleton> PropFactory::skeletonObject(std::shared_ptr<pelk::Layer> layer,
                                                         RigDescription description, RigCallbacks callbacks) {
    if (description.rig->runtime == RigRuntime::extended) {
        return std::make_unique<RigObject>(std::move(layer), description.rig);
    }
    return SkeletonObject::create(std::move(layer), std::move(description), std::move(callbacks));
}

std::unique_ptr<AnimationController> PropFactory::frameAnimation(const std::shared_ptr<pelk::Layer>& layer,
                                                                 AnimationController::Options description,
                                                                 const std::vector<AnimationPart>& parts) {
    return std::make_unique<AnimationController>(*layer, std::move(description), parts);
}

std::unique_ptr<Particle> PropFactory::particleObject(std::shared_ptr<pelk::Layer> layer,
                                                      const ParticleDescription& description) {
    auto particle = std::make_unique<Particle>(std::move(layer));
    particle->load(description.file);
    particle->setScl(description.scale);
    particle->prop.setLoc(description.offset);
    return particle;
}

}  // namespace quarlo
