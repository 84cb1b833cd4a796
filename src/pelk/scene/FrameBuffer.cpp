#include "pelk/scene/FrameBuffer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstdint>

namespace pelk {
namespace {

Image emptyImage(Size pixels) {
    const auto bytes = static_cast<std::size_t>(pixels.width) * static_cast<std::size_t>(pixels.height) * 4;
    return {static_cast<int>(pixels.width), static_cast<int>(pixels.height),
            std::vector<std::uint8_t>(bytes)};
}

}  // namespace

struct FrameBuffer::State {
    GpuTexture texture;
    GpuTexture soFar;  // a copy to read from while the buffer is drawn into
    Format format = Format::rgba;
    GLuint id = 0;
    bool isTarget = false;

    /// Buffers and textures come and go together, so the texture knows whether the context is still theirs.
    bool exists() const { return texture.exists(); }

    void make(int width, int height) {
        texture.make(width, height, format, nullptr);
        texture.setSampling(Filter::linear, Filter::linear, Wrap::clamp);
        glGenFramebuffers(1, &id);
        glBindFramebuffer(GL_FRAMEBUFFER, id);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.id(), 0);
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    }
};

FrameBuffer::FrameBuffer(Size pixels, Format colorFormat)
    : _pixels{std::max(std::floor(pixels.width), 1.0), std::max(std::floor(pixels.height), 1.0)},
      _state(std::make_unique<State>()) {
    _state->format = colorFormat;
}

FrameBuffer::~FrameBuffer() {
    if (_state->exists()) glDeleteFramebuffers(1, &_state->id);
}

bool FrameBuffer::isToBeDrawn() const {
    const bool isLost = _state->texture.id() != 0 && !_state->exists();
    return !_isStill || isLost;
}

void FrameBuffer::beginDrawing() {
    if (!_state->exists()) _state->make(static_cast<int>(_pixels.width), static_cast<int>(_pixels.height));
    _state->isTarget = true;
    glBindFramebuffer(GL_FRAMEBUFFER, _state->id);
    if (!_clearColor) return;
    glClearColor(_clearColor->r, _clearColor->g, _clearColor->b, _clearColor->a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void FrameBuffer::endDrawing() {
    _state->isTarget = false;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void FrameBuffer::bind(int unit) {
    const int width = static_cast<int>(_pixels.width);
    const int height = static_cast<int>(_pixels.height);
    if (!_state->exists()) {
        GLint target = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &target);
        _state->make(width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(target));
    }
    if (!_state->isTarget) {
        _state->texture.bind(unit);
        return;
    }
    if (!_state->soFar.exists()) {
        _state->soFar.make(width, height, _state->format, nullptr);
        _state->soFar.setSampling(Filter::linear, Filter::linear, Wrap::clamp);
    }
    _state->soFar.bind(unit);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
}

Image FrameBuffer::readPixels() const {
    if (!_state->exists()) return emptyImage(_pixels);
    glBindFramebuffer(GL_FRAMEBUFFER, _state->id);
    Image image = readTarget(_pixels);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return image;
}

Image readTarget(Size pixels) {
    Image image = emptyImage(pixels);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());

    // The device counts rows from the bottom.
    const std::ptrdiff_t rowBytes = std::ptrdiff_t{image.width} * 4;
    const auto begin = image.pixels.begin();
    for (int top = 0, bottom = image.height - 1; top < bottom; ++top, --bottom) {
        std::swap_ranges(begin + top * rowBytes, begin + (top + 1) * rowBytes, begin + bottom * rowBytes);
    }
    return image;
}

}  // namespace pelk
