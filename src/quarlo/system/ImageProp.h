#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/scene/Prop.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

struct ImageDescription {
    /// One picture; or several, one for each texture unit of a shader.
    std::vector<std::string> textures;
    /// The size before scaling.
    pelk::Size size;
    double scale = 1;
    pelk::Vec2 offset, pivot;
    bool wrap = false;
    std::optional<pelk::Color> color{};
    std::string name{};
    std::shared_ptr<pelk::Shader> shader{};
    pelk::Blend blend = pelk::Blend::normal;
};

namespace PropFactory {

/// Shows the picture, centred on its place. Without a layer it waits to be inserted into one.
[[nodiscard]] std::shared_ptr<pelk::Prop> imageObject(const std::shared_ptr<pelk::Layer>& layer,
                                                      const ImageDescription& image);

}  // namespace PropFactory

}  // namespace quarlo
