/*
 * Recolours by hue and saturation, keeping each pixel's HSV value.
 */
#include "quarlo/shaders/LightnessShader.h"

#include "quarlo/shaders/paletteShader.h"

namespace quarlo {

LightnessShader::LightnessShader() : _shader(paletteShader("y", "z")) {}

}  // namespace quarlo
