#pragma once

#include "pelk/render/Shader.h"

#include <memory>

namespace quarlo {

/// Gives a picture new colours, from a palette in the second texture unit. How strong its colour is stays.
class SaturationShader {
public:
    SaturationShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }

private:
    std::shared_ptr<pelk::Shader> _shader;
};

[[nodiscard]] SaturationShader& saturationShader();

}  // namespace quarlo
