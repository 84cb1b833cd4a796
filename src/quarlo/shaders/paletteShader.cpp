/*
 * Makes palette shaders from one GLSL template by filling in which HSV component is looked up and
 * which is kept.
 */
#include "quarlo/shaders/paletteShader.h"

#include "quarlo/base/strings.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/shaders/pictureShader.h"

namespace quarlo {
namespace {

// Almost invisible pixels skip the palette. For the others hue gives the column and `LOOKUP` the
// row, flipped: 0.25 reads at 0.75.
const char* const source = R"(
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

}  // namespace

// The names are replaced in the text before the shader is made, so each pair of letters needs its
// own shader.
std::shared_ptr<pelk::Shader> paletteShader(const std::string& lookup, const std::string& kept) {
    return pictureShader(
        hsvShaderSource() + replaceAll(replaceAll(source, "LOOKUP", lookup), "KEPT", kept),
        {{"source", pelk::ShaderProgram::Sampler{0}}, {"map", pelk::ShaderProgram::Sampler{1}}});
}

}  // namespace quarlo
