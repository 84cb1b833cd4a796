/*
 * Recolours by hue and value, keeping each pixel's saturation.
 */
#include "quarlo/shaders/SaturationShader.h"

#include "quarlo/shaders/paletteShader.h"

namespace quarlo {

SaturationShader::SaturationShader() : _shader(paletteShader("z", "y")) {}

}  // namespace quarlo
