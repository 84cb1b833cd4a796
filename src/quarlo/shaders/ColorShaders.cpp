/*
 * Holds the GLSL sources for recolouring and masking and builds one shader from each, the two
 * palette shaders from a shared template. The prop's colour reaches them as `colorVarying`, but
 * its meaning differs: for the HSV shader red, green and blue are shifts, which `hsvColor` encodes
 * and the shader decodes, so both must change together. Textures are bound by unit: 0 for the
 * picture, 1 for the palette or mask.
 */
#include "quarlo/shaders/ColorShaders.h"

#include "quarlo/base/strings.h"
#include "quarlo/shaders/pictureShader.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace quarlo {
namespace {

using pelk::ShaderProgram;

const char* const grayscaleSource = R"(
uniform sampler2D sampler;
void main() {
    vec4 texel = texture2D(sampler, uvVarying);
    float grey = dot(texel.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(grey), texel.a) * colorVarying.a;
})";

// The letters' texture gives only their shape, so the grey comes from the colour.
const char* const grayscaleTextSource = R"(
uniform sampler2D sampler;
void main() {
    float shape = texture2D(sampler, uvVarying).a;
    float grey = dot(colorVarying.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(grey), colorVarying.a) * shape;
})";

// What is almost invisible keeps its colour: dividing by its alpha would only bring out noise.
const char* const hsvSource = R"(
uniform sampler2D sampler;
void main() {
    vec4 texel = texture2D(sampler, uvVarying);
    float alpha = texel.a * colorVarying.a;
    if (alpha <= 0.1) {
        gl_FragColor = texel * colorVarying.a;
        return;
    }
    vec3 hsv = toHsv(texel.rgb / texel.a);
    hsv.x = fract(hsv.x + colorVarying.r - 0.5);
    hsv.yz = clamp(hsv.yz + colorVarying.gb - 0.5, 0.0, 1.0);
    gl_FragColor = vec4(toRgb(hsv) * alpha, alpha);
})";

// `LOOKUP` and `KEPT` aren't GLSL; `makePaletteShader` puts a component's letter in their place.
// Hue chooses the palette's column and the looked-up part its row, counted from the other end: a
// part of 1.0 reads at 0.0.
const char* const paletteSource = R"(
uniform sampler2D source;
uniform sampler2D map;
void main() {
    vec4 texel = texture2D(source, uvVarying);
    if (texel.a <= 0.1) {
        gl_FragColor = texel * colorVarying;
        return;
    }
    vec3 hsv = toHsv(texel.rgb);
    vec3 mapped = toHsv(texture2D(map, vec2(hsv.x, 1.0 - hsv.LOOKUP)).rgb);
    mapped.KEPT = hsv.KEPT;
    gl_FragColor = vec4(toRgb(mapped), 1.0) * texel.a * colorVarying;
})";

// The picture's own alpha plays no part; the mask and the prop's colour alone decide what shows.
const char* const maskSource = R"(
uniform sampler2D image;
uniform sampler2D mask;
void main() {
    float alpha = texture2D(mask, uvVarying).a * colorVarying.a;
    gl_FragColor = vec4(texture2D(image, uvVarying).rgb * alpha, alpha);
})";

// `lookup` and `kept` are components of an HSV vector: "y" is saturation, "z" is value. The
// conversion functions go in front because GLSL wants them declared before `main` uses them.
std::shared_ptr<pelk::Shader> makePaletteShader(const std::string& lookup, const std::string& kept) {
    return pictureShader(
        hsvShaderSource() + replaceAll(replaceAll(paletteSource, "LOOKUP", lookup), "KEPT", kept),
        {{"source", ShaderProgram::Sampler{0}}, {"map", ShaderProgram::Sampler{1}}});
}

}  // namespace

const char* hsvShaderSource() {
    // The tiny 1.0e-10 keeps greys and black, which have no chroma, from dividing by zero. Pure
    // green (0, 1, 0) becomes hue 1/3 with saturation and value 1, and `toRgb` turns that back
    // into green.
    return R"(
vec3 toHsv(vec3 c) {
    vec4 p = c.g < c.b ? vec4(c.bg, -1.0, 2.0 / 3.0) : vec4(c.gb, 0.0, -1.0 / 3.0);
    vec4 q = c.r < p.x ? vec4(p.xyw, c.r) : vec4(c.r, p.yzx);
    float chroma = q.x - min(q.w, q.y);
    return vec3(abs(q.z + (q.w - q.y) / (6.0 * chroma + 1.0e-10)), chroma / (q.x + 1.0e-10), q.x);
}
vec3 toRgb(vec3 c) {
    vec3 ramp = abs(fract(c.xxx + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0);
    return c.z * mix(vec3(1.0), clamp(ramp - 1.0, 0.0, 1.0), c.y);
}
)";
}

ColorShaders::ColorShaders()
    : _grayscale(pictureShader(grayscaleSource, {{"sampler", ShaderProgram::Sampler{0}}})),
      _hsv(pictureShader(hsvShaderSource() + std::string(hsvSource),
                         {{"sampler", ShaderProgram::Sampler{0}}})),
      _lightness(makePaletteShader("y", "z")),
      _saturation(makePaletteShader("z", "y")),
      _mask(pictureShader(maskSource,
                          {{"image", ShaderProgram::Sampler{0}}, {"mask", ShaderProgram::Sampler{1}}})) {
    // Letters need a source of their own, so the grey shader carries a second one for text.
    _grayscale->text = pictureShader(grayscaleTextSource, {{"sampler", ShaderProgram::Sampler{0}}});
}

pelk::Color hsvColor(double hue, double saturation, double value, double alpha) {
    // A colour's parts can't be negative, so no shift lies at 0.5, which the shader subtracts
    // again. 90 degrees give 270 / 360 = 0.75, a quarter turn forward.
    const double turn = (hue + 180) / 360;
    const auto part = [](double shift) {
        // 0 becomes 0.5 and 50 becomes 0.75, which the shader adds as 0.25. Shifts beyond -100 and
        // 100 are cut off there.
        return static_cast<float>(std::clamp((shift + 100) / 200, 0.0, 1.0));
    };
    // Hue goes round instead of being cut off: 270 degrees give 1.25 and then 0.25, a quarter turn
    // back, which is the same hue.
    return {static_cast<float>(turn - std::floor(turn)), part(saturation), part(value),
            static_cast<float>(alpha)};
}

}  // namespace quarlo
