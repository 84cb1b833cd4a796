#include "pelk/text/Paragraph.h"
#include "pelk/text/Typefaces.h"
#include "pelk/text/layout.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace pelk {
namespace {

const Typefaces& dosisFaces() {
    static const Typefaces typefaces("/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf");
    return typefaces;
}

double widthOf(std::u16string_view text) {
    std::vector<PlacedGlyph> glyphs;
    Paragraph paragraph;
    paragraph.read(text, dosisFaces());
    return paragraph.place({0, static_cast<int>(text.size())}, glyphs);
}

TEST(Layout, LinesEndWhereAReaderExpectsIt) {
    using enum WordBreak;
    struct Case {
        const char* name;
        std::u16string_view text, asWideAs;
        WordBreak wordBreak;
        std::vector<std::u16string_view> lines;
    };
    const Case cases[] = {
        {"short text stays on one line", u"Let's go!", u"Let's go! ", betweenWords, {u"Let's go!"}},
        {"between words, blanks hang over",
         u"one two  three",
         u"one two",
         betweenWords,
         {u"one two", u"three"}},
        {"after a hyphen", u"merry-go", u"merry-", betweenWords, {u"merry-", u"go"}},
        {"a long word sticks out", u"a balloonist b", u"ballo", betweenWords, {u"a", u"balloonist", u"b"}},
        {"a long word is cut", u"a balloon", u"ballo", anywhere, {u"a", u"ballo", u"on"}},
        {"words stay whole where they can", u"the balloon", u"the ballo", anywhere, {u"the", u"balloon"}},
        {"Chinese has no blanks", u"欢迎来到游行", u"欢迎来到", betweenWords, {u"欢迎来到", u"游行"}},
        {"a Chinese full stop starts no line",
         u"欢迎来到。",
         u"欢迎来到",
         betweenWords,
         {u"欢迎来", u"到。"}},
        {"narrower than any letter", u"ab", u"", anywhere, {u"a", u"b"}},
        {"nothing is one empty line", u"", u"a", betweenWords, {u""}},
    };
    Paragraph paragraph;
    for (const Case& c : cases) {
        const double width = widthOf(c.asWideAs) + 0.001;
        std::vector<std::u16string_view> lines;
        paragraph.read(c.text, dosisFaces());
        for (const Paragraph::Line line : paragraph.wrap(width, c.wordBreak)) {
            lines.push_back(c.text.substr(line.begin, line.end - line.begin));
        }
        EXPECT_EQ(lines, c.lines) << c.name;
    }
}

TEST(Layout, LettersStandInTheOrderOfTheirScript) {
    struct Case {
        const char* name;
        std::string text;
        std::vector<std::uint32_t> letters;  // from left to right
    };
    const Case cases[] = {
        {"Latin", "abc", {0, 1, 2}},
        {"Hebrew runs the other way", "אבג", {2, 1, 0}},
        {"a Hebrew name in a Latin text", "a אב b", {0, 1, 3, 2, 4, 5}},
        {"numbers in Hebrew keep their order", "אב 12", {3, 4, 2, 1, 0}},
        {"a Latin name in a Hebrew text", "א ab ב", {5, 4, 2, 3, 1, 0}},
    };
    for (const Case& c : cases) {
        std::vector<std::uint32_t> letters;
        for (const PlacedGlyph& glyph : layOut(c.text, dosisFaces(), {.size = 10}))
            letters.push_back(glyph.letter);
        EXPECT_EQ(letters, c.letters) << c.name;
    }
}

TEST(Layout, EveryNameCanBeRead) {
    struct Case {
        const char* name;
        std::string text;
        std::size_t glyphs;
    };
    const Case cases[] = {
        {"Polish", "Żółć", 4},
        {"Cyrillic", "Мария", 5},
        {"Greek", "Ελένη", 5},
        {"Chinese", "王小明", 3},
        {"Korean", "김민준", 3},
        {"Thai", "มาลี", 4},
        {"an accent of its own joins its letter", "e\u0301", 1},
        {"a smile without colour", "😀", 1},
        {"a hand of any colour", "👋🏽!", 2},
        {"one dot for letters that no font has", "a\u0378\u0379\u0380b", 3},
        {"no boxes for controls", "a\x01\x7F\r", 1},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(layOut(c.text, dosisFaces(), {.size = 10}).size(), c.glyphs) << c.name;
    }
    // Arabic letters join: each has another shape than when it stands alone.
    EXPECT_NE(layOut("ب", dosisFaces(), {.size = 10}).at(0).glyph,
              layOut("ببب", dosisFaces(), {.size = 10}).at(1).glyph);
}

TEST(Layout, BrokenAndHugeTextIsHarmless) {
    std::string novel;
    while (novel.size() < 5'000'000) novel += "All work and no play \n";
    const std::string cases[] = {
        "\xFF\xFE\x80",
        "\xE6\xAC",
        "\xED\xA0\x80",
        "\xF8\x88\x80\x80\x80",
        std::string("a\0b", 3),
        "\u202E\u202E\u2066",
        std::string(1'000'000, 'm'),
        std::string(100'000, '\n'),
        novel,
    };
    for (const std::string& text : cases) {
        for (const double width : {0.0, 1.0, 300.0}) {
            const auto glyphs = layOut(text, dosisFaces(), {.size = 20, .box = {width, 100}});
            EXPECT_LE(glyphs.size(), 40'000u) << text.substr(0, 8) << " in " << width;
        }
    }
}

TEST(Typeface, ThickOutlinesHaveNoHoles) {
    const Typeface& typeface = *dosisFaces().main();
    std::uint32_t eight = 0;
    for (const PlacedGlyph& glyph : layOut("8", dosisFaces(), {.size = 64})) eight = glyph.glyph;
    for (int stroke = 8; stroke < 40; ++stroke) {
        const LetterPixels pixels = typeface.draw(eight, 64, stroke, 1000);
        int faint = 0;
        // The middle column passes through both eyes of the letter.
        for (int y = stroke; y < pixels.height - stroke; ++y) {
            faint += pixels.opacity.at(static_cast<std::size_t>(y) * pixels.width + pixels.width / 2) < 250;
        }
        EXPECT_EQ(faint, 0) << stroke;
    }
}

TEST(Layout, AFontThatIsNoneIsReplaced) {
    for (const char* path : {"/nowhere.ttf", "/bin/true", "/etc/passwd", "/"}) {
        EXPECT_EQ(layOut("Hello", Typefaces(path), {.size = 10}).size(), 5u) << path;
    }
}

}  // namespace
}  // namespace pelk
