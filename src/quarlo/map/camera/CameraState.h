#pragma once

#include "pelk/scene/Camera2D.h"
#include "pelk/scene/Layer.h"
#include "quarlo/touches/Touch.h"

#include <memory>
#include <utility>
#include <vector>

namespace quarlo {

/// What the camera does with the fingers that it was given.
class CameraState {
public:
    using Touches = std::vector<std::shared_ptr<Touch>>;

    explicit CameraState(std::shared_ptr<pelk::Camera2D> camera) : _camera(std::move(camera)) {}
    virtual ~CameraState() = default;

    /// The layer that turns window positions into places on the map.
    void setLayer(std::shared_ptr<pelk::Layer> layer) { _layer = std::move(layer); }

    /// Begins a gesture with these fingers.
    void setTouches(Touches touches);
    [[nodiscard]] const Touches& getTouches() const { return _touches; }
    [[nodiscard]] bool existTouch(const Touch& touch) const;
    /// Where the fingers are in the window.
    [[nodiscard]] std::vector<pelk::Vec2> getTouchVectors() const;
    virtual bool handleTouch(const Touch& touch) = 0;
    /// The gesture has ended.
    virtual void leave() {}

protected:
    virtual void enter() {}
    [[nodiscard]] pelk::Vec2 toWorld(pelk::Vec2 window) const {
        return _layer ? _layer->wndToWorld(window) : window;
    }

    std::shared_ptr<pelk::Camera2D> _camera;
    Touches _touches;

private:
    std::shared_ptr<pelk::Layer> _layer;
};

}  // namespace quarlo
