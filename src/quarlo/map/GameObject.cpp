/*
 * Turns a drawable's description into layers under one root and passes priority, visibility, skin
 * and touches on to them. loadConfig, and later insertProp, both go through draw, which puts the
 * layer into _layers, the owner, and lends its skeleton to _skeletons, so the two lists have to
 * change together. update runs the layers only near the screen. destroy ends everything, and the
 * _layer it sets to null is the mark that isDestroyed reads.
 */
#include "quarlo/map/GameObject.h"

#include "quarlo/map/camera/CameraController.h"

#include <algorithm>

namespace quarlo {

GameObject::~GameObject() = default;

void GameObject::loadConfig(std::string id, const DrawableDescription& look) {
    _id = std::move(id);
    _layer->insert(_prop);
    for (const LayerDescription& description : look.layers) {
        const auto others = look.partsMap.find(description.id);
        const auto parts = partsOf(description.id);
        // Parts that partsMap holds under the layer's id go through redressed together with those
        // of partsOf; without an entry the latter are used as they are.
        draw(description, others == look.partsMap.end() ? parts : redressed(parts, others->second));
    }
    _prop.setScl(look.scale);
}

DrawnLayer& GameObject::insertProp(const LayerDescription& description) {
    return draw(description, partsOf(description.id));
}

DrawnLayer& GameObject::draw(const LayerDescription& description, const std::vector<AnimationPart>& parts) {
    _layers.push_back(makeDrawnLayer(_layer, description, parts));
    DrawnLayer& layer = *_layers.back();
    layer.node().setParent(&layerParent());
    if (Particle* particle = layer.particle()) particle->start();  // from its place on
    if (SkeletonObject* skeleton = layer.skeleton()) _skeletons.push_back(skeleton);
    const auto* particles = std::get_if<ParticleLayer>(&description.kind);
    // The time ends the whole object with all its layers, not just this one.
    if (particles && particles->destroyTime)
        _timers.push_back(pelk::performAfterDelay(*particles->destroyTime, [this] { destroy(); }));
    return layer;
}

void GameObject::removeProp(const DrawnLayer& layer) {
    const auto found = std::ranges::find(_layers, &layer, &std::unique_ptr<DrawnLayer>::get);
    if (found == _layers.end()) return;
    // Comes before the layer's own end, after which it cannot be asked for its skeleton. For a
    // layer of another kind this looks for nullptr, which the list never holds.
    std::erase(_skeletons, (*found)->skeleton());
    _layers.erase(found);
}

std::vector<pelk::Prop*> GameObject::getImages() const {
    std::vector<pelk::Prop*> images;
    for (const auto& layer : _layers) {
        if (pelk::Prop* image = layer->image()) images.push_back(image);
    }
    return images;
}

std::vector<Particle*> GameObject::getParticles() const {
    std::vector<Particle*> particles;
    for (const auto& layer : _layers) {
        if (Particle* particle = layer->particle()) particles.push_back(particle);
    }
    return particles;
}

AnimationController* GameObject::getFrameAnimation(const std::string& id) const {
    DrawnLayer* layer = findLayer(id);
    return layer ? layer->figure() : nullptr;
}

bool GameObject::handleTouch(const std::shared_ptr<Touch>& touch) {
    return std::ranges::any_of(
        _skeletons, [&](SkeletonObject* skeleton) { return skeleton->handleTouch(touch, nullptr); });
}

GameObject* GameObject::ownerOf(const pelk::Prop& picture) {
    // Begins with the picture itself, so a root finds its own object. Where one object hangs on
    // another's root, the nearer root wins.
    for (const pelk::Node* node = &picture; node; node = node->getParent()) {
        if (const auto* root = dynamic_cast<const Root*>(node)) return &root->owner;
    }
    return nullptr;
}

void GameObject::update(double seconds) {
    if (isDestroyed()) return;
    // Stored before the return, so that isInView also holds for objects that are skipped. Their
    // seconds are dropped, not made up for later.
    _inView = cameraController().isVisible(_prop.getWorldLoc());
    if (!_inView) return;
    _isUpdating = true;
    for (const auto& layer : _layers) layer->update(seconds);
    _isUpdating = false;
    if (isDestroyed()) dropLayers();
}

// The root keeps the sum even while hidden. Given 264 with an offset of 10, it holds 274;
// setVisible takes the 10 off again, since this method adds it once more.
void GameObject::setPriority(double priority) {
    _prop.setPriority(priority + _priorityOffset);
    if (!_visible) return;  // they hear it when they are shown
    for (const auto& layer : _layers) layer->setPriority(priority + _priorityOffset);
}

void GameObject::setVisible(bool visible) {
    if (visible == _visible || isDestroyed()) return;
    // Has to be set before setPriority below, which skips the layers while this is false.
    _visible = visible;
    _prop.setVisible(visible);
    for (const auto& layer : _layers) layer->setVisible(visible);
    // What is shown anew may have been ranked while it was out of sight.
    if (visible) setPriority(_prop.getPriority() - _priorityOffset);
}

void GameObject::setSkin(const std::string& name) {
    for (SkeletonObject* skeleton : getRigSkeletons()) skeleton->setSkin(name);
}

void GameObject::setFlip(bool x, bool y) {
    for (SkeletonObject* skeleton : getRigSkeletons()) skeleton->setFlip(x, y);
}

void GameObject::setShader(const std::shared_ptr<pelk::Shader>& shader) {
    for (SkeletonObject* skeleton : getRigSkeletons()) skeleton->setShader(shader);
}

bool GameObject::intersects(pelk::Vec2 world, double margin) const {
    return std::any_of(_layers.begin(), _layers.end(),
                       [&](const auto& layer) { return layer->contains(world, margin); });
}

DrawnLayer* GameObject::findLayer(const std::string& id) const {
    const auto found =
        std::find_if(_layers.begin(), _layers.end(), [&](const auto& layer) { return layer->id() == id; });
    return found != _layers.end() ? found->get() : nullptr;
}

// true tells of placeholders found during this call, even if the skeletons' own updatePlaceholder
// then returned true for all of them.
bool GameObject::updatePlaceholder() {
    bool stoodIn = false;
    for (SkeletonObject* skeleton : getRigSkeletons()) {
        if (!skeleton->isPlaceholder()) continue;
        stoodIn = true;
        if (skeleton->updatePlaceholder() && _visible) skeleton->start();
    }
    return stoodIn;
}

void GameObject::dropLayers() {
    _skeletons.clear();
    _layers.clear();
}

void GameObject::destroy() {
    if (isDestroyed()) return;
    _timers.clear();
    if (_isUpdating) {
        // The end of one of its own animations asks for it: the layers have to outlive their update.
        for (const auto& layer : _layers) layer->setVisible(false);
    } else {
        dropLayers();
    }
    _layer->remove(_prop);
    // Comes last, because remove still needs it; from here on update and setVisible do nothing.
    _layer = nullptr;
}

}  // namespace quarlo
