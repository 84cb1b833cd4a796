/*
 * Turns UTF-8 text into placed glyphs. The text becomes UTF-16 and is cut at line feeds; each
 * paragraph is shaped and wrapped in em, then scaled and aligned sideways. The vertical shift
 * comes last, because it depends on the number of lines.
 */
#include "pelk/text/layout.h"

#include "pelk/text/Paragraph.h"
#include "pelk/text/Typefaces.h"

#include <unicode/ustring.h>

#include <algorithm>
#include <string_view>

namespace pelk {

namespace {

// A pasted novel must not stall the game.
constexpr std::size_t mostBytes = 4 * 1024;

void toUtf16(std::string_view text, std::u16string& wide) {
    // The cut may split a letter; its broken rest becomes U+FFFD. UTF-16 never needs more units
    // than UTF-8 has bytes, so this size is enough.
    text = text.substr(0, mostBytes);
    wide.resize(text.size());
    std::int32_t length = 0;
    UErrorCode error = U_ZERO_ERROR;
    u_strFromUTF8WithSub(wide.data(), static_cast<std::int32_t>(wide.size()), &length, text.data(),
                         static_cast<std::int32_t>(text.size()), 0xFFFD, nullptr, &error);
    wide.resize(U_SUCCESS(error) ? length : 0);
}

double share(HAlign align) { return align == HAlign::left ? 0 : align == HAlign::center ? 0.5 : 1; }

/// Centred by what a reader sees, from the top of the first line's capitals to the last baseline, so that the
/// words on neighbouring buttons stand on one line whatever letters hang below it.
double firstBaseline(const Typeface& main, const TextRules& rules, double otherLines) {
    // `otherLines` is the distance from the first baseline to the last. Centred in a height of
    // 100, one line of size 20 with capitals of 0.7 em gets its baseline at 57, with 43 free above
    // and below.
    switch (rules.vertical) {
        case VAlign::top:
            return main.ascent() * rules.size;
        case VAlign::center:
            return (rules.box.height - otherLines + main.capHeight() * rules.size) / 2;
        case VAlign::bottom:
            break;
    }
    return rules.box.height - otherLines - main.descent() * rules.size;
}

}  // namespace

std::vector<PlacedGlyph> layOut(const std::string& text, const Typefaces& typefaces, const TextRules& rules) {
    std::vector<PlacedGlyph> glyphs;
    layOut(text, typefaces, rules, glyphs);
    return glyphs;
}

void layOut(const std::string& text, const Typefaces& typefaces, const TextRules& rules,
            std::vector<PlacedGlyph>& glyphs) {
    glyphs.clear();
    const Typeface* main = typefaces.main();
    // Written this way round, the test also turns away NaN.
    if (!main || !(rules.size > 0)) return;

    // Kept for the next text, as is their memory.
    thread_local std::u16string wide;
    thread_local Paragraph paragraph;
    toUtf16(text, wide);
    const double lineHeight = (main->ascent() + main->descent()) * rules.size + rules.lineSpacing;
    int lines = 0;
    // With `<=` an empty text, or the end after a final line feed, is still read as a paragraph.
    for (std::size_t begin = 0; begin <= wide.size();) {
        const std::size_t end = std::min(wide.find(u'\n', begin), wide.size());
        paragraph.read(std::u16string_view(wide).substr(begin, end - begin), typefaces);
        for (const Paragraph::Line& line : paragraph.wrap(rules.box.width / rules.size, rules.wordBreak)) {
            const std::size_t first = glyphs.size();
            const double width = paragraph.place(line, glyphs) * rules.size;
            // A box without width gives a negative left here, so centred text lies evenly around x
            // = 0.
            const double left = (rules.box.width - width) * share(rules.horizontal);
            for (std::size_t i = first; i < glyphs.size(); ++i) {
                PlacedGlyph& glyph = glyphs[i];
                glyph.origin = Vec2{left, lines * lineHeight} + glyph.origin * rules.size;
                // From a place in the paragraph to one in the whole text, in UTF-16 units.
                glyph.letter += static_cast<std::uint32_t>(begin);
            }
            ++lines;
        }
        begin = end + 1;
    }

    const double top = firstBaseline(*main, rules, (lines - 1) * lineHeight);
    for (PlacedGlyph& glyph : glyphs) glyph.origin.y += top;
}

}  // namespace pelk
