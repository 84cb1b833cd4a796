#pragma once

#include <optional>
#include <vector>

namespace atelier {

struct PixelSize {
    int width, height;
};
struct PixelPlace {
    int x, y;
};

/// Where each piece lies on a page.
struct Packing {
    PixelSize page;
    std::vector<PixelPlace> places;  // in the order of the pieces
};

/// Puts all pieces on one page, as small as it gets, with a gap around each one. Absent when they don't fit
/// on a page with the given longest side.
[[nodiscard]] std::optional<Packing> pack(const std::vector<PixelSize>& pieces, int longestSide, int gap = 2);

}  // namespace atelier
