#pragma once

#include <cstddef>
#include <cstdint>

namespace pelk {

enum class Filter { linear, nearest };
enum class Wrap { clamp, repeat };

/// Numbers the graphics context in use, from 1; 0 while there is none. What was made in an earlier one is
/// gone.
[[nodiscard]] std::uint32_t graphicsContext();
void graphicsContextMade();
void graphicsContextGone();

/// Pixels on the graphics device. After its context has gone it counts as not made.
class GpuTexture {
public:
    /// The last two take half the memory: with coarser colours and no alpha, or with coarse ones and alpha.
    enum class Format { rgba, mask, rgb565, rgba4444 };

    GpuTexture() = default;
    ~GpuTexture() { release(); }
    GpuTexture(const GpuTexture&) = delete;
    GpuTexture& operator=(const GpuTexture&) = delete;

    [[nodiscard]] bool exists() const { return _id != 0 && _context == graphicsContext(); }
    [[nodiscard]] std::uint32_t id() const { return _id; }

    /// Rows without gaps; nullptr leaves the content open. A context must exist.
    void make(int width, int height, Format format, const std::uint8_t* pixels);
    /// `pixels` is the whole picture, of which the given rows are sent.
    void updateRows(int firstRow, int rows, const std::uint8_t* pixels);
    /// `minFilter` holds where the picture is drawn smaller than it is, `maxFilter` where it is drawn larger.
    void setSampling(Filter minFilter, Filter maxFilter, Wrap wrap);
    void bind(int unit) const;
    void release();

    /// The memory that all textures take.
    [[nodiscard]] static std::size_t totalBytes();

private:
    std::uint32_t _id = 0;
    std::uint32_t _context = 0;
    int _width = 0, _height = 0;
    Format _format = Format::rgba;
    std::size_t _bytes = 0;
};

}  // namespace pelk
