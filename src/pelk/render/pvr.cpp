#include "pelk/render/pvr.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <cstring>

namespace pelk {
namespace {

constexpr std::size_t headerSize = 52;
constexpr std::uint32_t newMagic = 0x03525650, oldMagic = 0x21525650;

struct Header {
    enum class Format { other, rgba, pvrtc4 };

    Format format = Format::other;
    std::uint32_t width = 0, height = 0;
    std::size_t dataBegin = headerSize;
    bool isPremultiplied = false;
};

std::uint32_t wordAt(std::span<const std::byte> file, std::size_t index) {
    std::uint32_t word = 0;
    std::memcpy(&word, file.data() + 4 * index, sizeof word);
    return word;
}

std::optional<Header> readHeader(std::span<const std::byte> file) {
    using enum Header::Format;
    if (file.size() < headerSize) return std::nullopt;
    const auto word = [file](std::size_t index) { return wordAt(file, index); };
    if (word(0) == newMagic) {
        const bool isPlain = word(2) == 0x61626772 && word(3) == 0x08080808;  // "rgba", eight bits each
        const bool isPacked = word(3) == 0 && (word(2) == 2 || word(2) == 3);
        return Header{.format = isPlain    ? rgba
                                : isPacked ? pvrtc4
                                           : other,
                      .width = word(7),
                      .height = word(6),
                      .dataBegin = headerSize + word(12),
                      .isPremultiplied = (word(1) & 2) != 0};
    }
    if (word(0) != headerSize || word(11) != oldMagic) return std::nullopt;
    const std::uint32_t kind = word(4) & 0xff;
    return Header{.format = kind == 0x12                   ? rgba
                            : kind == 0x19 || kind == 0x0d ? pvrtc4
                                                           : other,
                  .width = word(2),
                  .height = word(1)};
}

/// Red, green and blue of five bits, alpha of four.
using Packed = std::array<int, 4>;

/// A block of four by four pixels: two colours, and for each pixel how much it has of which.
struct Block {
    std::uint32_t shares = 0, colors = 0;

    [[nodiscard]] Packed first() const {
        const auto bits = [this](int shift, int mask) { return static_cast<int>(colors >> shift) & mask; };
        const int blue = bits(1, 7);
        if (colors & 0x8000) return {bits(10, 31), bits(5, 31), bits(1, 15) << 1 | bits(4, 1), 15};
        return {widen(bits(8, 15)), widen(bits(4, 15)), blue << 2 | blue >> 1, bits(12, 7) << 1};
    }
    [[nodiscard]] Packed second() const {
        const auto bits = [this](int shift, int mask) { return static_cast<int>(colors >> shift) & mask; };
        if (colors & 0x80000000) return {bits(26, 31), bits(21, 31), bits(16, 31), 15};
        return {widen(bits(24, 15)), widen(bits(20, 15)), widen(bits(16, 15)), bits(28, 7) << 1};
    }

private:
    static int widen(int fourBits) { return fourBits << 1 | fourBits >> 3; }
};

/// Blocks that are near in the picture are near in the file.
std::size_t placeOf(std::uint32_t x, std::uint32_t y, std::uint32_t columns, std::uint32_t rows) {
    std::size_t place = 0;
    int bit = 0, shared = std::countr_zero(std::min(columns, rows));
    for (int i = 0; i < shared; ++i) {
        place |= std::size_t{y >> i & 1} << bit++;
        place |= std::size_t{x >> i & 1} << bit++;
    }
    return place | std::size_t{(columns > rows ? x : y) >> shared} << bit;
}

class Pvrtc {
public:
    Pvrtc(std::span<const std::byte> data, std::uint32_t width, std::uint32_t height)
        : _data(data), _columns(width / 4), _rows(height / 4) {}

    [[nodiscard]] std::array<std::uint8_t, 4> pixel(std::uint32_t x, std::uint32_t y) const {
        // The colours of a block are those of its middle; between four middles they flow into each other.
        const std::uint32_t left = (x + 4 * _columns - 2) / 4, above = (y + 4 * _rows - 2) / 4;
        const int toRight = static_cast<int>((x + 2) % 4), toBelow = static_cast<int>((y + 2) % 4);
        const Block corners[] = {block(left, above), block(left + 1, above), block(left, above + 1),
                                 block(left + 1, above + 1)};
        const int weights[] = {(4 - toRight) * (4 - toBelow), toRight * (4 - toBelow),
                               (4 - toRight) * toBelow, toRight * toBelow};
        Packed first{}, second{};
        for (std::size_t i = 0; i < 4; ++i) {
            const Packed a = corners[i].first(), b = corners[i].second();
            for (std::size_t c = 0; c < 4; ++c) {
                first[c] += weights[i] * a[c];
                second[c] += weights[i] * b[c];
            }
        }

        const Block own = block(x / 4, y / 4);
        const std::uint32_t share = own.shares >> (2 * (4 * (y % 4) + x % 4)) & 3;
        const bool isCutOut = own.colors & 1;  // then one of the shares stands for a hole
        constexpr int smooth[] = {0, 3, 5, 8}, cutOut[] = {0, 4, 4, 8};
        const int ofSecond = isCutOut ? cutOut[share] : smooth[share];
        std::array<std::uint8_t, 4> result{};
        for (std::size_t c = 0; c < 4; ++c) {
            const auto wide = [c](int sum) { return c == 3 ? (sum >> 4) + sum : (sum >> 6) + (sum >> 1); };
            result[c] =
                static_cast<std::uint8_t>((wide(first[c]) * (8 - ofSecond) + wide(second[c]) * ofSecond) / 8);
        }
        if (isCutOut && share == 2) result[3] = 0;
        return result;
    }

private:
    [[nodiscard]] Block block(std::uint32_t column, std::uint32_t row) const {
        const std::size_t place = 2 * placeOf(column % _columns, row % _rows, _columns, _rows);
        return {wordAt(_data, place), wordAt(_data, place + 1)};
    }

    std::span<const std::byte> _data;
    std::uint32_t _columns, _rows;
};

void premultiply(Image& image) {
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        const int alpha = image.pixels[i + 3];
        for (std::size_t c = i; c < i + 3; ++c) {
            image.pixels[c] = static_cast<std::uint8_t>((image.pixels[c] * alpha + 127) / 255);
        }
    }
}

}  // namespace

std::optional<Image> decodePvr(std::span<const std::byte> file, int longestSide) {
    const std::optional<Header> header = readHeader(file);
    if (!header || header->format == Header::Format::other) return std::nullopt;
    const auto [format, width, height, dataBegin, isPremultiplied] = *header;
    const auto longest = static_cast<std::uint32_t>(longestSide);
    if (width == 0 || height == 0 || width > longest || height > longest) return std::nullopt;

    const std::size_t pixels = std::size_t{width} * height;
    const bool isPacked = format == Header::Format::pvrtc4;
    if (isPacked && (width < 8 || height < 8 || !std::has_single_bit(width) || !std::has_single_bit(height)))
        return std::nullopt;
    const std::size_t size = isPacked ? pixels / 2 : pixels * 4;
    if (dataBegin > file.size() || file.size() - dataBegin < size) return std::nullopt;

    const std::span<const std::byte> data = file.subspan(dataBegin, size);
    Image image{static_cast<int>(width), static_cast<int>(height), std::vector<std::uint8_t>(pixels * 4)};
    if (isPacked) {
        const Pvrtc packed(data, width, height);
        auto target = image.pixels.begin();
        for (std::uint32_t y = 0; y < height; ++y) {
            for (std::uint32_t x = 0; x < width; ++x)
                target = std::ranges::copy(packed.pixel(x, y), target).out;
        }
    } else {
        std::memcpy(image.pixels.data(), data.data(), size);
    }
    if (!isPremultiplied) premultiply(image);
    return image;
}

}  // namespace pelk
