#pragma once

#include "pelk/render/Shader.h"
#include "pelk/scene/FrameBuffer.h"
#include "pelk/scene/Layer.h"

#include <memory>
#include <vector>

namespace pelk {

struct FrameStatistics {
    int drawCalls = 0;
    int quads = 0;
    std::size_t textureBytes = 0;
};

/// Draws a frame: first every frame buffer of the buffer table into its own texture, then the screen table.
class Renderer {
public:
    Renderer();
    ~Renderer();

    void setBufferTable(std::vector<FrameBuffer*> buffers);
    /// Lowest layer first.
    void setScreenTable(std::vector<Layer*> layers);
    void setClearColor(Color color);

    /// Draws into the window of the given size in pixels; the context is current.
    void drawFrame(Size window);
    /// Draws layers into a picture of their own, without touching the tables.
    [[nodiscard]] Image drawOnce(Size pixels, const std::vector<Layer*>& layers, Color clear = {0, 0, 0, 0});
    /// What the window showed last.
    [[nodiscard]] Image readWindow(Size window) const;

    [[nodiscard]] const FrameStatistics& statistics() const;
    /// After the graphics device was lost and made anew: everything is uploaded again when it is next drawn.
    void contextRestored();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
