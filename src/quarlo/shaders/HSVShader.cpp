/*
 * Builds a shader that shifts hue, saturation and value, and the prop colours that tell it how
 * far. `convertColor` stores each shift around 0.5, and the shader subtracts that 0.5 again, so
 * the two have to change together.
 */
#include "quarlo/shaders/HSVShader.h"

#include "quarlo/shaders/pictureShader.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace quarlo {
namespace {

// What is almost invisible keeps its colour: dividing by its alpha would only bring out noise.
const char* const turnedColours = R"(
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

}  // namespace

// Hue runs from 0 to 1 for a full turn: pure green has 1/3. The small 1.0e-10 terms avoid a
// division by zero for greys and black.
const char* hsvShaderSource() {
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

// The functions come before the `main` that calls them. One side has to be a `std::string`, as two
// character pointers can't be added.
HSVShader::HSVShader()
    : _shader(pictureShader(hsvShaderSource() + std::string(turnedColours),
                            {{"sampler", pelk::ShaderProgram::Sampler{0}}})) {}

pelk::Color HSVShader::convertColor(double hue, double saturation, double value, double alpha) {
    // -180 degrees become 0 and 0 becomes 0.5, the middle that shifts nothing.
    const double turn = (hue + 180) / 360;
    const auto part = [](double shift) {
        // -100 gives 0, which the shader reads as -0.5; 100 gives 1, read as +0.5. Anything beyond
        // is cut off.
        return static_cast<float>(std::clamp((shift + 100) / 200, 0.0, 1.0));
    };
    // Taking the floor away wraps the hue for negative turns, too: -270 degrees give -0.25 and
    // then 0.75.
    return {static_cast<float>(turn - std::floor(turn)), part(saturation), part(value),
            static_cast<float>(alpha)};
}

}  // namespace quarlo
