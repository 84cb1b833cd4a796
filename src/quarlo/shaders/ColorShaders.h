#pragma once

#include "pelk/base/geometry.h"
#include "pelk/render/Shader.h"

#include <memory>

namespace quarlo {

/// The shaders that recolour pictures or cut them out. One of each serves all props; they are compiled when
/// they are first drawn with.
class ColorShaders {
public:
    ColorShaders();

    /// Turns a picture grey. Text boxes use its `text` variant.
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& grayscale() const { return _grayscale; }
    /// Shifts hue, saturation and value by what the prop's colour says; see `hsvColor`.
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& hsv() const { return _hsv; }
    // These take new colours from a palette in the second texture unit. The first keeps how light a pixel is,
    // the other how strong its colour is.
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& lightness() const { return _lightness; }
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& saturation() const { return _saturation; }
    /// Shows a picture only where the one in the second texture unit is opaque: faces in round frames.
    [[nodiscard]] const std::shared_ptr<pelk::Shader>& mask() const { return _mask; }

private:
    std::shared_ptr<pelk::Shader> _grayscale, _hsv, _lightness, _saturation, _mask;
};

[[nodiscard]] ColorShaders& colorShaders();

/// The prop colour with which the HSV shader shifts by `hue` degrees, and by saturation and value from -100
/// to 100.
[[nodiscard]] pelk::Color hsvColor(double hue, double saturation, double value, double alpha);

/// Functions for other shaders: `vec3 toHsv(vec3 rgb)` and `vec3 toRgb(vec3 hsv)`, all parts from 0 to 1.
[[nodiscard]] const char* hsvShaderSource();

}  // namespace quarlo
