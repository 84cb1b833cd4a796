#include "pelk/text/Paragraph.h"

#include "pelk/text/Typefaces.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <numeric>

namespace pelk {

namespace {

constexpr std::u16string_view dot = u"\u2022";

/// Accents, joiners and the like are shown by the typeface of the letter before them.
bool belongsToNeighbour(char32_t letter) {
    const auto point = static_cast<UChar32>(letter);
    return u_getIntPropertyValue(point, UCHAR_GRAPHEME_CLUSTER_BREAK) == U_GCB_EXTEND || u_iscntrl(point) ||
           u_hasBinaryProperty(point, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

UBreakIterator* openLineBreaks() {
    UErrorCode error = U_ZERO_ERROR;
    return ubrk_open(UBRK_LINE, "", nullptr, 0, &error);
}

}  // namespace

Paragraph::Paragraph()
    : _directions(ubidi_open(), ubidi_close),
      _buffer(hb_buffer_create(), hb_buffer_destroy),
      _breaks(openLineBreaks(), ubrk_close) {}

void Paragraph::read(std::u16string_view text, const Typefaces& typefaces) {
    _text = text;
    _typefaces = &typefaces;
    _runs.clear();
    _shapedBegin = _shapedEnd = 0;
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(_directions.get(), text.data(), static_cast<std::int32_t>(text.size()), UBIDI_DEFAULT_LTR,
                  nullptr, &error);
    const UBiDiLevel* levels = text.empty() ? nullptr : ubidi_getLevels(_directions.get(), &error);
    if (U_SUCCESS(error) && levels) findRuns(levels);
}

void Paragraph::findRuns(const std::uint8_t* levels) {
    const int length = static_cast<int>(_text.size());
    for (int at = 0; at < length;) {
        const int begin = at;
        UChar32 letter = 0;
        U16_NEXT(_text.data(), at, length, letter);
        // Letters have one colour: a skin tone would be a square beside its hand.
        if (u_hasBinaryProperty(letter, UCHAR_EMOJI_MODIFIER)) continue;
        Run run = runOf(letter, begin, at);
        run.level = levels[begin];
        join(run);
    }
}

Paragraph::Run Paragraph::runOf(char32_t letter, int begin, int end) const {
    Run run{.begin = begin, .end = end};
    if (belongsToNeighbour(letter)) {
        run.typeface = _runs.empty() ? _typefaces->main() : _runs.back().typeface;
        run.isMissing = !_runs.empty() && _runs.back().isMissing;
    } else {
        run.typeface = _typefaces->find(letter);
        run.isMissing = !run.typeface;
        run.script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
    }
    if (run.isMissing) run.typeface = _typefaces->find(dot.front());
    return run;
}

void Paragraph::join(Run next) {
    const auto isShared = [](hb_script_t script) {
        return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
    };
    if (_runs.empty()) {
        _runs.push_back(next);
        return;
    }
    Run& last = _runs.back();
    if (isShared(next.script)) next.script = last.script;
    if (isShared(last.script)) last.script = next.script;
    if (last.end == next.begin && last.typeface == next.typeface && last.isMissing == next.isMissing &&
        last.script == next.script && last.level == next.level) {
        last.end = next.end;
    } else {
        _runs.push_back(next);
    }
}

const std::vector<Paragraph::Glyph>& Paragraph::shape(const Run& run) {
    // Most texts are one run on one line, which is measured first and placed next.
    if (run.begin == _shapedBegin && run.end == _shapedEnd) return _shaped;
    _shapedBegin = run.begin;
    _shapedEnd = run.end;
    _shaped.clear();
    if (!run.typeface) return _shaped;

    hb_buffer_t* buffer = _buffer.get();
    hb_buffer_clear_contents(buffer);
    const std::u16string_view text = run.isMissing ? dot : _text;
    const int begin = run.isMissing ? 0 : run.begin, length = run.isMissing ? 1 : run.end - run.begin;
    hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(text.data()),
                        static_cast<int>(text.size()), begin, length);
    hb_buffer_set_direction(buffer, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, run.script);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(run.typeface->shaper(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const double em = run.typeface->unitsPerEm();
    for (unsigned i = 0; i < count; ++i) {
        _shaped.push_back({.id = infos[i].codepoint,
                           .letter = run.isMissing ? run.begin : static_cast<int>(infos[i].cluster),
                           .advance = places[i].x_advance / em,
                           .offset = {places[i].x_offset / em, -places[i].y_offset / em}});
    }
    return _shaped;
}

void Paragraph::measure() {
    _advances.assign(_text.size(), 0);
    for (const Run& run : _runs) {
        for (const Glyph& glyph : shape(run)) _advances[glyph.letter] += glyph.advance;
    }
}

const std::vector<Paragraph::Line>& Paragraph::wrap(double width, WordBreak wordBreak) {
    const int length = static_cast<int>(_text.size());
    const Line whole = trimmed({0, length});
    _lines.assign(1, whole);
    if (width <= 0) return _lines;

    measure();
    const auto widthOf = [&](int begin, int end) {
        return std::accumulate(_advances.begin() + begin, _advances.begin() + end, 0.0);
    };
    if (widthOf(whole.begin, whole.end) <= width) return _lines;

    UErrorCode error = U_ZERO_ERROR;
    if (_breaks) ubrk_setText(_breaks.get(), _text.data(), length, &error);
    _lines.clear();
    int begin = 0, wordBegin = 0;
    double used = 0;
    for (int at = 0; at < length; ++at) {
        if (_breaks && ubrk_isBoundary(_breaks.get(), at)) wordBegin = at;
        while (used + _advances[at] > width && !u_isUWhiteSpace(_text[at])) {
            const bool splitsWord = wordBegin <= begin;
            if (splitsWord && (wordBreak == WordBreak::betweenWords || at == begin || _advances[at] == 0))
                break;
            const int end = splitsWord ? at : wordBegin;
            _lines.push_back(trimmed({begin, end}));
            begin = end;
            used = widthOf(begin, at);
        }
        used += _advances[at];
    }
    _lines.push_back(trimmed({begin, length}));
    return _lines;
}

Paragraph::Line Paragraph::trimmed(Line line) const {
    while (line.end > line.begin && u_isUWhiteSpace(_text[line.end - 1])) --line.end;
    return line;
}

double Paragraph::place(Line line, std::vector<PlacedGlyph>& glyphs) {
    _parts.clear();
    _levels.clear();
    for (Run run : _runs) {
        run.begin = std::max(run.begin, line.begin);
        run.end = std::min(run.end, line.end);
        if (run.begin >= run.end) continue;
        _parts.push_back(run);
        _levels.push_back(run.level);
    }
    _order.resize(_parts.size());
    ubidi_reorderVisual(_levels.data(), static_cast<std::int32_t>(_levels.size()), _order.data());

    double pen = 0;
    for (const std::int32_t index : _order) {
        const Run& part = _parts[index];
        for (const Glyph& glyph : shape(part)) {
            if (glyph.id != 0) {  // 0 is a font's empty box
                glyphs.push_back({.typeface = part.typeface,
                                  .glyph = glyph.id,
                                  .letter = static_cast<std::uint32_t>(glyph.letter),
                                  .origin = Vec2{pen, 0} + glyph.offset});
            }
            pen += glyph.advance;
        }
    }
    return pen;
}

}  // namespace pelk
