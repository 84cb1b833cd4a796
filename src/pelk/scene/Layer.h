#pragma once

#include "pelk/scene/Prop.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace pelk {

class BlurLayer;
class Camera2D;

/// What a layer is drawn through: `units` of its world fill `pixels`. The origin is the middle of the window
/// or frame buffer, y grows upwards.
struct Viewport {
    Size pixels;
    Size units;
};

/// Props in the order of their priorities, seen through a viewport and perhaps a camera.
/// A layer is a prop itself: it can be scaled as a whole, or stand inside another layer.
class Layer : public Prop {
public:
    explicit Layer(std::shared_ptr<const Viewport> viewport = nullptr, std::string name = {});
    ~Layer() override;

    /// Takes the prop out of the layer it was in. Twice is harmless.
    void insert(Prop& prop);
    /// A prop that is in no layer, or in another one, is left alone.
    void remove(Prop& prop);
    void clear();

    void setViewport(std::shared_ptr<const Viewport> viewport) { _viewport = std::move(viewport); }
    [[nodiscard]] const std::shared_ptr<const Viewport>& getViewport() const { return _viewport; }
    /// The camera must live as long as it is set.
    void setCamera(std::shared_ptr<Camera2D> camera) { _camera = std::move(camera); }
    [[nodiscard]] const std::shared_ptr<Camera2D>& getCamera() const { return _camera; }

    /// Window points are pixels from the upper left corner, y downwards.
    [[nodiscard]] Vec2 wndToWorld(Vec2 window) const;
    [[nodiscard]] Vec2 worldToWnd(Vec2 world) const;

    /// The shown props under a world point, the uppermost first.
    [[nodiscard]] std::vector<Prop*> propsAt(Vec2 world) const;
    /// All props, the lowest first.
    [[nodiscard]] const std::vector<Prop*>& getProps() const;

    void draw(Painter& painter) const override;
    /// From the world that the layer stands in to pixels around the middle of the picture, y upwards.
    [[nodiscard]] Transform getView() const;

    /// Layers without a name belong to the world, named ones to the interface.
    std::string name;
    /// Takes those props of this layer that blur what lies behind them; nullptr where nothing can.
    std::shared_ptr<BlurLayer> blur;
    /// Whatever stands here may be touched whatever the tutorial allows.
    bool allTouches = false;

private:
    friend class Prop;
    void reorder(Prop& prop);
    void arrange() const;

    std::shared_ptr<const Viewport> _viewport;
    std::shared_ptr<Camera2D> _camera;
    mutable std::vector<Prop*> _props;  // nullptr where one was taken out since they were arranged
    mutable std::vector<Prop*> _moved, _merged;
    mutable bool _arranged = true;
    std::uint64_t _lastOrder = 0;
};

/// Isn't seen itself: the more opaque it is, the more the picture behind is blurred.
class BlurLayer : public Layer {
public:
    using Layer::Layer;
    /// Blurs for as long as the answer is kept.
    [[nodiscard]] virtual std::shared_ptr<void> start() = 0;
};

}  // namespace pelk
