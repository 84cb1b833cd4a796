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
    /// On the background's own scale.
    double size = 0;
    pelk::Vec2 offset;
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
