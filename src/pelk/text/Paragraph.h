#pragma once

#include "pelk/text/layout.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/ubrk.h>

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace pelk {

/// Text without line breaks: cut into lines that are read from left to right or from right to left, as their
/// words ask for, and shaped as its scripts are written. Lengths are in em. It reads one text after the other
/// in the same memory, since a clock's text changes every second.
class Paragraph {
public:
    Paragraph();

    /// Text and typefaces must live until the next one is read.
    void read(std::u16string_view text, const Typefaces& typefaces);

    struct Line {
        int begin = 0, end = 0;
    };
    /// Breaks the text into lines, at least one, without the blanks at their ends. A width of 0 keeps
    /// everything on one line.
    [[nodiscard]] const std::vector<Line>& wrap(double width, WordBreak wordBreak);
    /// Adds the line's glyphs from x = 0 on. The answer is its width.
    double place(Line line, std::vector<PlacedGlyph>& glyphs);

private:
    /// Neighbours of one typeface, script and direction.
    struct Run {
        int begin = 0, end = 0;
        const Typeface* typeface = nullptr;
        bool isMissing = false;  // no font has these letters: one dot stands for all of them
        hb_script_t script = HB_SCRIPT_COMMON;
        std::uint8_t level = 0;  // odd ones are read from right to left
    };
    struct Glyph {
        std::uint32_t id = 0;
        int letter = 0;
        double advance = 0;
        Vec2 offset;
    };

    void findRuns(const std::uint8_t* levels);
    [[nodiscard]] Run runOf(char32_t letter, int begin, int end) const;
    void join(Run next);
    /// The run's glyphs from left to right, whatever its direction.
    [[nodiscard]] const std::vector<Glyph>& shape(const Run& run);
    void measure();
    [[nodiscard]] Line trimmed(Line line) const;

    std::u16string_view _text;
    const Typefaces* _typefaces = nullptr;
    std::unique_ptr<UBiDi, void (*)(UBiDi*)> _directions;
    std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> _buffer;
    /// Where a line may end: after a blank or a hyphen, between Chinese characters, by the rules of each
    /// script. To open the rules takes milliseconds, so the very first text does it.
    std::unique_ptr<UBreakIterator, void (*)(UBreakIterator*)> _breaks;
    std::vector<Run> _runs;
    std::vector<Glyph> _shaped;
    int _shapedBegin = 0, _shapedEnd = 0;
    std::vector<double> _advances;  // of each letter; 0 where it is drawn with the one before
    std::vector<Line> _lines;
    // Of the line that is being placed, from left to right by `_order`.
    std::vector<Run> _parts;
    std::vector<UBiDiLevel> _levels;
    std::vector<std::int32_t> _order;
};

}  // namespace pelk
