#pragma once

#include "pelk/render/Shader.h"

#include <memory>

namespace quarlo {

/// Greys out what can't be had now. The prop's colour has no effect, so grey things neither fade nor glow.
/// Text boxes use its `text` variant: the grey of their own colour.
class UIGrayscaleShader {
public:
    UIGrayscaleShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }

private:
    std::shared_ptr<pelk::Shader> _shader;
};

[[nodiscard]] UIGrayscaleShader& uiGrayscaleShader();

}  // namespace quarlo
