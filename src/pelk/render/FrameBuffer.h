#pragma once

#include "pelk/render/Texture.h"

#include <functional>

namespace pelk {

class Layer;

/// A picture that layers are drawn into. Its rows run upwards, so quads show it with the UV rectangle {0, 0,
/// 1, 1}.
class FrameBuffer : public TextureSource {
public:
    explicit FrameBuffer(Size pixels);
    ~FrameBuffer() override;

    void setClearColor(std::optional<Color> color) { _clearColor = color; }
    /// Drawn in this order, each frame in which the buffer stands in the renderer's buffer table.
    void setRenderTable(std::vector<Layer*> layers) { _layers = std::move(layers); }
    [[nodiscard]] const std::vector<Layer*>& getRenderTable() const { return _layers; }
    /// What the buffer holds now.
    [[nodiscard]] Image readPixels() const;

    void bind() override;
    [[nodiscard]] Size size() const override { return _pixels; }
    [[nodiscard]] std::uint32_t batchId() const override;

private:
    friend class Renderer;
    struct State;

    Size _pixels;
    std::optional<Color> _clearColor = Color{0, 0, 0, 0};
    std::vector<Layer*> _layers;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
