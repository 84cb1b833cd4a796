#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace pelk {

/// Decoded pixels, premultiplied, four bytes each, the uppermost row first.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

/// PNG, JPEG or PVR. Nothing for anything else, truncated files included. Callable from any thread.
[[nodiscard]] std::optional<Image> decodeImage(std::span<const std::byte> file);
/// false when the file could not be written.
[[nodiscard]] bool writePng(const Image& image, const std::string& path);

}  // namespace pelk
