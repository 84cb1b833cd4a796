#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/base/GameLoop.h"

#include <memory>
#include <optional>
#include <string>

namespace quarlo {

/// A picture that turns while the player waits.
struct Spinner {
    std::string texture;
    /// In pixels of a background that is so many wide. Larger screens get one with more of them.
    pelk::Size size;
    pelk::Vec2 offset;
    double backgroundWidth = 1136;
    /// Degrees in each frame.
    double rotation = 0;
};

/// A background that covers the window, cropped where the proportions differ, and perhaps a spinner on it.
class LoadingScreen {
public:
    /// The empty one: a layer for a splash to be shown on.
    explicit LoadingScreen(std::shared_ptr<pelk::Layer> layer) : _layer(std::move(layer)) {}
    LoadingScreen(std::shared_ptr<pelk::Layer> layer, pelk::Size window, const std::string& texture,
                  const std::optional<Spinner>& spinner);

    [[nodiscard]] const std::shared_ptr<pelk::Layer>& layer() const { return _layer; }

private:
    std::shared_ptr<pelk::Layer> _layer;
    pelk::Prop _background, _spinner;
    GameLoop _turning;
};

}  // namespace quarlo
