#include "atelier/bake/Packing.h"

#include "atelier/draw/Geometry.h"

#include <gtest/gtest.h>

namespace atelier {
namespace {

bool overlap(PixelPlace a, PixelSize sizeA, PixelPlace b, PixelSize sizeB, int gap) {
    return a.x < b.x + sizeB.width + gap && b.x < a.x + sizeA.width + gap && a.y < b.y + sizeB.height + gap &&
           b.y < a.y + sizeA.height + gap;
}

TEST(Packing, KeepsPiecesApartAndOnThePage) {
    constexpr int gap = 2;
    std::vector<PixelSize> pieces;
    for (unsigned i = 0; i < 150; ++i) {
        pieces.push_back({1 + int(scatter(i) * 180), 1 + int(scatter(i + 1000) * 120)});
    }
    const auto packing = pack(pieces, 2048, gap);
    ASSERT_TRUE(packing);

    long filled = 0;
    for (size_t i = 0; i < pieces.size(); ++i) {
        const PixelPlace place = packing->places[i];
        filled += long(pieces[i].width) * pieces[i].height;
        EXPECT_GE(std::min(place.x, place.y), gap);
        EXPECT_LE(place.x + pieces[i].width + gap, packing->page.width);
        EXPECT_LE(place.y + pieces[i].height + gap, packing->page.height);
        for (size_t k = 0; k < i; ++k) {
            ASSERT_FALSE(overlap(place, pieces[i], packing->places[k], pieces[k], gap)) << i << " and " << k;
        }
    }
    EXPECT_GT(double(filled) / packing->page.width / packing->page.height, 0.8) << "the page is mostly empty";
}

TEST(Packing, SaysWhenAPageIsTooSmall) {
    EXPECT_FALSE(pack({{300, 10}}, 256));
    EXPECT_FALSE(pack({{200, 200}, {200, 200}}, 256));
}

}  // namespace
}  // namespace atelier
