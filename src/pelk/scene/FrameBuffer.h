#pragma once

#include "pelk/render/GpuTexture.h"
#include "pelk/render/Texture.h"

#include <memory>
#include <optional>
#include <vector>

namespace pelk {

class Layer;

/// A picture that layers are drawn into. Its rows run upwards, so quads show it with the UV rectangle {0, 0,
/// 1, 1}.
class FrameBuffer : public TextureSource {
public:
    using Format = GpuTexture::Format;
    explicit FrameBuffer(Size pixels, Format colorFormat = Format::rgba);
    ~FrameBuffer() override;

    /// The colour that each picture begins with. Without one the last picture stays, and what is drawn comes
    /// on top of it.
    void setClearColor(std::optional<Color> color) { _clearColor = color; }
    /// The layers that the buffer shows, in this order, each frame in which it stands in the renderer's
    /// buffer table.
    void setRenderTable(std::vector<Layer*> layers) { _layers = std::move(layers); }
    [[nodiscard]] const std::vector<Layer*>& getRenderTable() const { return _layers; }
    /// From now on it keeps its picture, and isn't drawn again unless the graphics device loses it.
    void setStill(bool still) { _isStill = still; }
    [[nodiscard]] bool isToBeDrawn() const;
    /// What the buffer holds now.
    [[nodiscard]] Image readPixels() const;

    /// Until `endDrawing` the graphics device draws into the buffer.
    void beginDrawing();
    void endDrawing();

    /// Shows what was drawn so far, also while it is being drawn into.
    void bind(int unit) override;
    [[nodiscard]] Size size() const override { return _pixels; }

private:
    struct State;

    Size _pixels;
    std::optional<Color> _clearColor = Color{0, 0, 0, 0};
    std::vector<Layer*> _layers;
    bool _isStill = false;
    std::unique_ptr<State> _state;
};

/// What the window or the buffer that is drawn into holds now.
[[nodiscard]] Image readTarget(Size pixels);

}  // namespace pelk
