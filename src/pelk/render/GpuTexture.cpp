#include "pelk/render/GpuTexture.h"

#include "pelk/render/SideContext.h"

#include <GLES3/gl3.h>

#include <atomic>
#include <initializer_list>

namespace pelk {
namespace {

// Shaders read the units below, which an upload in between must not disturb.
constexpr int uploadUnit = 15;

std::uint32_t currentContext = 0;
std::uint32_t contextsMade = 0;
std::atomic<std::size_t> bytesInUse = 0;  // other threads make textures, too

struct Storage {
    GLenum internal;
    std::size_t bytes;  ///< of a pixel
};
Storage storageOf(GpuTexture::Format format) {
    switch (format) {
        case GpuTexture::Format::rgba:
            break;
        case GpuTexture::Format::mask:
            return {GL_R8, 1};
        case GpuTexture::Format::rgb565:
            return {GL_RGB565, 2};
        case GpuTexture::Format::rgba4444:
            return {GL_RGBA4, 2};
    }
    return {GL_RGBA8, 4};
}

}  // namespace

std::uint32_t graphicsContext() { return currentContext; }

void graphicsContextMade() {
    sideContext::end();
    currentContext = ++contextsMade;
    bytesInUse = 0;
    sideContext::make();
}

void graphicsContextGone() {
    sideContext::end();
    currentContext = 0;
    bytesInUse = 0;
}

std::size_t GpuTexture::totalBytes() { return bytesInUse; }

void GpuTexture::make(int width, int height, Format format, const std::uint8_t* pixels) {
    release();
    _context = graphicsContext();
    _width = width;
    _height = height;
    _format = format;
    const Storage storage = storageOf(format);
    _bytes = static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * storage.bytes;
    bytesInUse += _bytes;

    glGenTextures(1, &_id);
    bind(uploadUnit);
    // Storage of one size: else the device would guess that smaller copies follow, and keep a third more.
    glTexStorage2D(GL_TEXTURE_2D, 1, storage.internal, width, height);
    if (pixels) updateRows(0, height, pixels);
    if (format != Format::mask) return;

    // A mask reads as premultiplied white.
    for (const GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
}

void GpuTexture::updateRows(int firstRow, int rows, const std::uint8_t* pixels) {
    const bool isMask = _format == Format::mask;
    const std::size_t rowBytes = static_cast<std::size_t>(_width) * (isMask ? 1 : 4);
    bind(uploadUnit);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, _width, rows, isMask ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels + rowBytes * static_cast<std::size_t>(firstRow));
}

void GpuTexture::setSampling(Filter minFilter, Filter maxFilter, Wrap wrap) {
    const auto nameOf = [](Filter filter) { return filter == Filter::linear ? GL_LINEAR : GL_NEAREST; };
    const GLint wrapName = wrap == Wrap::repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    bind(uploadUnit);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, nameOf(minFilter));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, nameOf(maxFilter));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapName);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapName);
}

void GpuTexture::bind(int unit) const {
    glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, _id);
}

void GpuTexture::release() {
    if (exists()) {
        glDeleteTextures(1, &_id);
        bytesInUse -= _bytes;
    }
    _id = 0;
}

}  // namespace pelk
