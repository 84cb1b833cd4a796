#include "quarlo/base/hexToRgb.h"

#include <charconv>
#include <cstdint>

namespace quarlo {

std::optional<pelk::Color> hexToRgb(std::string_view hex) {
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), bits, 16);
    const bool hasAlpha = hex.size() == 8;
    if ((hex.size() != 6 && !hasAlpha) || error != std::errc() || end != hex.data() + hex.size()) {
        return std::nullopt;
    }
    if (!hasAlpha) bits = bits << 8 | 0xff;

    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    const float alpha = part(0);
    return pelk::Color{part(24) * alpha, part(16) * alpha, part(8) * alpha, alpha};
}

}  // namespace quarlo
