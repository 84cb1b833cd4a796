#pragma once

#include "pelk/render/Shader.h"

#include <memory>

namespace quarlo {

/// Shows a picture only where the one in the second texture unit is opaque: faces in round frames.
class UIMaskShader {
public:
    UIMaskShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }

private:
    std::shared_ptr<pelk::Shader> _shader;
};

[[nodiscard]] UIMaskShader& uiMaskShader();

}  // namespace quarlo
