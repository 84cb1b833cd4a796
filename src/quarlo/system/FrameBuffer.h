#pragma once

#include "pelk/scene/FrameBuffer.h"
#include "pelk/scene/Layer.h"

#include <memory>
#include <vector>

namespace quarlo {

/// An off-screen picture together with the layer that shows it.
/// Without other contents it draws its own quad into itself: so a buffer made with `renderedTexture` passes
/// that picture through its shader, at a resolution of its own.
class FrameBuffer {
public:
    struct Options {
        /// More textures for the shader, in the units behind the picture's own.
        std::vector<std::shared_ptr<pelk::TextureSource>> textures;
        /// The target's format.
        pelk::FrameBuffer::Format colorFormat = pelk::FrameBuffer::Format::rgba;
        /// The target has this part of the resolution in each direction.
        double divisor = 1;
        /// What the quad shows instead of the buffer itself.
        std::shared_ptr<pelk::TextureSource> renderedTexture;
    };
    explicit FrameBuffer(pelk::Size size) : FrameBuffer(size, Options{}) {}
    FrameBuffer(pelk::Size size, Options options);

    void setShader(std::shared_ptr<pelk::Shader> shader) { _deck->setShader(std::move(shader)); }
    [[nodiscard]] const std::shared_ptr<pelk::FrameBuffer>& getBuffer() const { return _buffer; }
    /// The extra ones, or without those the one that is shown.
    [[nodiscard]] const std::vector<std::shared_ptr<pelk::TextureSource>>& getTextures() const {
        return _textures;
    }
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }
    [[nodiscard]] pelk::Prop& getProp() { return _prop; }

    /// What the buffer captures, lowest first.
    void setRenderTable(std::vector<std::shared_ptr<pelk::Layer>> layers);
    [[nodiscard]] const std::vector<std::shared_ptr<pelk::Layer>>& getRenderTable() const {
        return _captured;
    }

    /// Rendered, but not shown on the screen. Takes effect when the render service builds its tables again.
    void setOffscreen(bool offscreen) { _offscreen = offscreen; }
    [[nodiscard]] bool isOffscreen() const { return _offscreen; }

    /// One of the interface goes on while the world stands still.
    void setPartOfWorld(bool partOfWorld) { _partOfWorld = partOfWorld; }
    [[nodiscard]] bool isPartOfWorld() const { return _partOfWorld; }

private:
    std::shared_ptr<pelk::FrameBuffer> _buffer;
    std::vector<std::shared_ptr<pelk::TextureSource>> _textures;
    std::shared_ptr<pelk::QuadDeck> _deck;
    std::shared_ptr<pelk::Layer> _layer;
    std::vector<std::shared_ptr<pelk::Layer>> _captured;
    pelk::Prop _prop;  // behind its layer, which it leaves when it dies
    bool _offscreen = false;
    bool _partOfWorld = true;
};

}  // namespace quarlo
