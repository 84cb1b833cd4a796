/*
 * Builds a grey shader for pictures and hangs a second one for letters on its `text` member. Both
 * take the picture from texture unit 0.
 */
#include "quarlo/shaders/GrayscaleShader.h"

#include "quarlo/shaders/pictureShader.h"

namespace quarlo {
namespace {

// The weights add up to 1, so white stays white. Of the prop's colour only the alpha is used, and
// it scales colour and alpha alike.
const char* const fadingGrey = R"(
uniform sampler2D sampler;
void main() {
    vec4 texel = texture2D(sampler, uvVarying);
    float grey = dot(texel.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(grey), texel.a) * colorVarying.a;
})";

// The letters' texture gives only their shape, so the grey comes from the colour.
const char* const fadingGreyText = R"(
uniform sampler2D sampler;
void main() {
    float shape = texture2D(sampler, uvVarying).a;
    float grey = dot(colorVarying.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(grey), colorVarying.a) * shape;
})";

}  // namespace

GrayscaleShader::GrayscaleShader()
    : _shader(pictureShader(fadingGrey, {{"sampler", pelk::ShaderProgram::Sampler{0}}})) {
    _shader->text = pictureShader(fadingGreyText, {{"sampler", pelk::ShaderProgram::Sampler{0}}});
}

}  // namespace quarlo
