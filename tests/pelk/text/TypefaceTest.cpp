#include "pelk/text/Typeface.h"

#include <gtest/gtest.h>

#include <hb.h>

namespace pelk {
namespace {

TEST(Typeface, PricesAreWrittenWithAnOpenZero) {
    struct Case {
        const char *name, *file;
        bool isOpen;
    };
    const Case cases[] = {
        {"prices and names", "opentype/dosis/Dosis-ExtraBold.otf", true},
        {"codes, where O is another letter", "truetype/jetbrains-mono/JetBrainsMono-ExtraBold.ttf", false},
    };
    for (const Case& c : cases) {
        const auto typeface = Typeface::open(std::string("/usr/share/fonts/") + c.file);
        ASSERT_TRUE(typeface) << c.name;
        hb_codepoint_t zero = 0;
        ASSERT_TRUE(hb_font_get_nominal_glyph(typeface->shaper(), '0', &zero)) << c.name;
        const LetterPixels pixels = typeface->draw(zero, 60, 0, 1000);
        ASSERT_FALSE(pixels.opacity.empty()) << c.name;
        const int middle = pixels.height / 2 * pixels.width + pixels.width / 2;
        EXPECT_EQ(pixels.opacity[middle] < 10, c.isOpen) << c.name;
        EXPECT_GT(pixels.opacity[middle - pixels.width / 2 + 3], 200) << c.name << ": its edge stays";
    }
}

}  // namespace
}  // namespace pelk
