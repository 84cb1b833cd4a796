#pragma once

#include "pelk/base/geometry.h"
#include "pelk/render/Shader.h"

#include <memory>

namespace quarlo {

/// Shifts a picture's hue, saturation and value by what the prop's colour says.
class HSVShader {
public:
    HSVShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }
    /// The colour with which it shifts by `hue` degrees, and by saturation and value from -100 to 100.
    [[nodiscard]] static pelk::Color convertColor(double hue, double saturation, double value, double alpha);

private:
    std::shared_ptr<pelk::Shader> _shader;
};

[[nodiscard]] HSVShader& hsvShader();

/// Functions for other shaders: `vec3 toHsv(vec3 rgb)` and `vec3 toRgb(vec3 hsv)`, all parts from 0 to 1.
[[nodiscard]] const char* hsvShaderSource();

}  // namespace quarlo
