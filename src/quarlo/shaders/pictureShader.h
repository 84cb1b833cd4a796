#pragma once

#include "pelk/render/Shader.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// A shader that draws pictures in its own way. The source is that of the fragment's uniforms and `main`; it
/// finds its place in the texture in `uvVarying` and the prop's colour in `colorVarying`.
[[nodiscard]] std::shared_ptr<pelk::Shader> pictureShader(const std::string& fragment,
                                                          std::vector<pelk::ShaderProgram::Uniform> uniforms);

}  // namespace quarlo
