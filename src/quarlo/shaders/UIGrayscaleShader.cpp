/*
 * Builds a grey shader for pictures and its `text` variant for letters, both reading texture unit
 * 0.
 */
#include "quarlo/shaders/UIGrayscaleShader.h"

#include "quarlo/shaders/pictureShader.h"

namespace quarlo {
namespace {

// `colorVarying` is left out on purpose: using its alpha would let the picture fade.
const char* const fullGrey = R"(
uniform sampler2D sampler;
void main() {
    vec4 texel = texture2D(sampler, uvVarying);
    gl_FragColor = vec4(vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), texel.a);
})";

// The texture gives the letters' shape and the prop's colour their grey. The 1.0 stands where the
// colour's alpha would make them fade.
const char* const fullGreyText = R"(
uniform sampler2D sampler;
void main() {
    float shape = texture2D(sampler, uvVarying).a;
    gl_FragColor = vec4(vec3(dot(colorVarying.rgb, vec3(0.299, 0.587, 0.114))), 1.0) * shape;
})";

}  // namespace

UIGrayscaleShader::UIGrayscaleShader() {
    const pelk::ShaderProgram::Sampler picture{0};
    _shader = pictureShader(fullGrey, {{"sampler", picture}});
    _shader->text = pictureShader(fullGreyText, {{"sampler", picture}});
}

}  // namespace quarlo
