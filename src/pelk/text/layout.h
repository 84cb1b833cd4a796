#pragma once

#include "pelk/base/geometry.h"
#include "pelk/text/TextBox.h"

#include <cstdint>
#include <string>
#include <vector>

namespace pelk {

class Typeface;
class Typefaces;

struct TextRules {
    double size = 0;  // of the letters
    Size box;         // without width nothing wraps
    HAlign horizontal = HAlign::left;
    VAlign vertical = VAlign::top;
    WordBreak wordBreak = WordBreak::betweenWords;
    double lineSpacing = 0;
};

/// Where letters stand: x to the right and y downwards from the box's upper left corner, y on the baseline.
struct PlacedGlyph {
    const Typeface* typeface = nullptr;
    std::uint32_t glyph = 0;
    std::uint32_t letter = 0;  // its place in the text, as it is read
    Vec2 origin;
};

/// Shapes, wraps and aligns UTF-8 text. Broken bytes show as replacement characters, letters that no font has
/// as a dot, and what goes beyond any screen is left out.
[[nodiscard]] std::vector<PlacedGlyph> layOut(const std::string& text, const Typefaces& typefaces,
                                              const TextRules& rules);
/// Lays the text out in place of what `glyphs` held, and in its memory.
void layOut(const std::string& text, const Typefaces& typefaces, const TextRules& rules,
            std::vector<PlacedGlyph>& glyphs);

}  // namespace pelk
