#include "quarlo/shaders/pictureShader.h"

#include <utility>

namespace quarlo {

std::shared_ptr<pelk::Shader> pictureShader(const std::string& fragment,
                                            std::vector<pelk::ShaderProgram::Uniform> uniforms) {
    static const char* const header = R"(
precision highp float;
varying vec2 uvVarying;
varying vec4 colorVarying;
)";
    return std::make_shared<pelk::Shader>(std::make_shared<const pelk::ShaderProgram>(
        pelk::plainVertexSource(), header + fragment, std::move(uniforms)));
}

}  // namespace quarlo
