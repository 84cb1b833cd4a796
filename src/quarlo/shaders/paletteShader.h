#pragma once

#include "pelk/render/Shader.h"

#include <memory>
#include <string>

namespace quarlo {

/// Looks a pixel's new colour up in the palette by its hue and by `lookup`, and keeps its own `kept`: "y" for
/// the saturation, "z" for the value.
[[nodiscard]] std::shared_ptr<pelk::Shader> paletteShader(const std::string& lookup, const std::string& kept);

}  // namespace quarlo
