#pragma once

#include "pelk/render/Shader.h"
#include "pelk/scene/Layer.h"

#include <memory>

namespace quarlo {

/// Cuts a picture off at the turned rectangle of another slot of its skeleton, as bars need it that fill.
/// Over the first pixel beyond the edge it fades out. The colour of what it draws has no effect.
class MaskShader {
public:
    static constexpr const char* kClassName = "quarlo.rig.MaskShader";

    MaskShader();

    [[nodiscard]] const std::shared_ptr<pelk::Shader>& getShader() const { return _shader; }
    /// The rectangle's middle follows this one. It may go; nullptr lets go of it. Without one nothing is
    /// seen.
    void linkProp(pelk::Node* mask);
    /// Width and height of the rectangle, then what they are multiplied by on the window, which `update`
    /// finds out.
    [[nodiscard]] pelk::Color& getSizeColor() { return _sizeColor; }
    /// Looks where the rectangle lies on the window. To be called before each drawing.
    void update(const pelk::Layer& layer);

private:
    std::shared_ptr<pelk::Shader> _shader;
    pelk::Node _mask;
    pelk::Color _sizeColor{0, 0, 0, 0};
    bool _linked = false;
};

}  // namespace quarlo
