#include "quarlo/shaders/UIGrayscaleShader.h"

#include "quarlo/shaders/pictureShader.h"

namespace quarlo {
namespace {

const char* const source = R"(
uniform sampler2D sampler;
void main() {
    vec4 texel = texture2D(sampler, uvVarying);
    gl_FragColor = vec4(vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), texel.a);
})";

const char* const textSource = R"(
uniform sampler2D sampler;
void main() {
    float shape = texture2D(sampler, uvVarying).a;
    gl_FragColor = vec4(vec3(dot(colorVarying.rgb, vec3(0.299, 0.587, 0.114))), 1.0) * shape;
})";

/// Compiling takes a moment, so those that are on the screen at a time share one.
std::shared_ptr<pelk::Shader> shared() {
    static std::weak_ptr<pelk::Shader> used;
    if (auto shader = used.lock()) return shader;
    const pelk::ShaderProgram::Sampler picture{0};
    const auto shader = pictureShader(source, {{"sampler", picture}});
    shader->text = pictureShader(textSource, {{"sampler", picture}});
    used = shader;
    return shader;
}

}  // namespace

UIGrayscaleShader::UIGrayscaleShader() : _shader(shared()) {}

}  // namespace quarlo
