#pragma once

#include "pelk/render/Shader.h"

#include <memory>

namespace quarlo {

/// Turns a picture grey, which fades with its prop. Text boxes use the `text` variant.
class GrayscaleShader {
public:
    GrayscaleShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }

private:
    std::shared_ptr<pelk::Shader> _shader;
};

[[nodiscard]] GrayscaleShader& grayscaleShader();

}  // namespace quarlo
