#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/base/Object.h"
#include "quarlo/map/DrawnLayer.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// Whatever is drawn on the map: a root that its owner places, with pictures, skeletons, figures and
/// particles on it that share one priority and one switch.
class GameObject : public virtual Object {
public:
    explicit GameObject(std::shared_ptr<pelk::Layer> layer) : _layer(std::move(layer)) {}
    ~GameObject() override;

    /// Once. `id` says what it shows, for example the structure's.
    void loadConfig(std::string id, const DrawableDescription& look);
    [[nodiscard]] const std::string& getId() const { return _id; }

    /// Whose picture this is; nullptr when no object of the map has drawn it.
    [[nodiscard]] static GameObject* ownerOf(const pelk::Prop& picture);
    /// The root: its place is the object's.
    [[nodiscard]] pelk::Prop& getProp() { return _prop; }
    [[nodiscard]] const pelk::Prop& getProp() const { return _prop; }
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }

    /// Lets its animations go on while it is near enough to the screen.
    virtual void update(double seconds);
    /// Whether it is near enough to the screen, as the last update found it.
    [[nodiscard]] bool isInView() const { return _inView; }

    /// What all priorities it is given are raised by.
    void setPriorityOffset(double offset) { _priorityOffset = offset; }
    [[nodiscard]] double getPriorityOffset() const { return _priorityOffset; }
    virtual void setPriority(double priority);
    /// The draw priority, with the offset.
    [[nodiscard]] double getPriority() const { return _prop.getPriority(); }
    virtual void setVisible(bool visible);
    [[nodiscard]] bool isVisible() const { return _visible; }
    virtual void setSkin(const std::string& name);
    void setFlip(bool x, bool y);
    void setShader(const std::shared_ptr<pelk::Shader>& shader);

    /// Whether one of its pictures lies on the point.
    [[nodiscard]] bool intersects(pelk::Vec2 world, double margin = 0) const;

    [[nodiscard]] const std::vector<std::unique_ptr<DrawnLayer>>& getLayers() const { return _layers; }
    /// nullptr when no layer has the id.
    [[nodiscard]] DrawnLayer* findLayer(const std::string& id) const;
    [[nodiscard]] const std::vector<SkeletonObject*>& getRigSkeletons() const { return _skeletons; }
    // What the layers show, in their order.
    [[nodiscard]] std::vector<pelk::Prop*> getImages() const;
    [[nodiscard]] std::vector<Particle*> getParticles() const;
    /// nullptr when no layer with the id is an animated figure.
    [[nodiscard]] AnimationController* getFrameAnimation(const std::string& id) const;
    /// Adds a layer above the others.
    DrawnLayer& insertProp(const LayerDescription& description);
    /// Ends the layer.
    void removeProp(const DrawnLayer& layer);
    pelk::Prop& createImageProp(const LayerDescription& image) { return *insertProp(image).image(); }
    AnimationController& createAnimationProp(const LayerDescription& figure) {
        return *insertProp(figure).figure();
    }
    SkeletonObject& createSkeletonProp(const LayerDescription& skeleton) {
        return *insertProp(skeleton).skeleton();
    }
    Particle& createParticleProp(const LayerDescription& particles) {
        return *insertProp(particles).particle();
    }
    void setParent(pelk::Node* parent) { _prop.setParent(parent); }
    /// Offers it to its skeletons; true when one took it.
    bool handleTouch(const std::shared_ptr<Touch>& touch);

    /// Looks again for pictures that had not been downloaded. true when something stood in for them.
    virtual bool updatePlaceholder();

    /// Takes it off the screen, for good.
    virtual void destroy();
    [[nodiscard]] bool isDestroyed() const { return !_layer; }

protected:
    /// What the layers hang on; by default the root.
    [[nodiscard]] virtual pelk::Node& layerParent() { return _prop; }
    /// Dresses the figure of a layer.
    [[nodiscard]] virtual std::vector<AnimationPart> partsOf(const std::string& /*layerId*/) const {
        return {AnimationPart{}};
    }

private:
    DrawnLayer& draw(const LayerDescription& description, const std::vector<AnimationPart>& parts);

    /// All pictures hang on it, so that the object is found by any of them.
    struct Root : pelk::Prop {
        explicit Root(GameObject& object) : owner(object) {}
        GameObject& owner;
    };

    void dropLayers();

    std::shared_ptr<pelk::Layer> _layer;
    std::string _id;
    Root _prop{*this};
    std::vector<std::unique_ptr<DrawnLayer>> _layers;
    std::vector<SkeletonObject*> _skeletons;  // those of the layers
    std::vector<pelk::Timer> _timers;
    double _priorityOffset = 0;
    bool _visible = true;
    bool _inView = false;
    bool _isUpdating = false;
};

}  // namespace quarlo
