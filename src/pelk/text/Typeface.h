#pragma once

#include "pelk/base/geometry.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

using hb_font_t = struct hb_font_t;

namespace pelk {

/// The opacity of a letter's pixels, rows from the top.
struct LetterPixels {
    int width = 0, height = 0;
    /// Where the upper left corner lies from the letter's origin on the baseline; `top` counts upwards.
    int left = 0, top = 0;
    std::vector<std::uint8_t> opacity;
};

/// One font file: its measures, its letters' shapes. Lengths are in em, so they hold for every text size.
class Typeface {
public:
    enum class Weight { asDrawn, bolder };

    /// Nothing when the file is missing or no font. `index` picks from a collection.
    [[nodiscard]] static std::shared_ptr<const Typeface> open(const std::string& path, int index = 0,
                                                              Weight weight = Weight::asDrawn);
    ~Typeface();
    Typeface(const Typeface&) = delete;
    Typeface& operator=(const Typeface&) = delete;

    [[nodiscard]] bool has(char32_t letter) const;
    /// How far the highest letters rise from the baseline, and how far the lowest go down; both positive.
    [[nodiscard]] double ascent() const { return _ascent; }
    [[nodiscard]] double descent() const { return _descent; }
    /// How high a capital letter is.
    [[nodiscard]] double capHeight() const { return _capHeight; }
    [[nodiscard]] bool isBold() const { return _isBold; }

    /// What a glyph covers around its origin, y upwards.
    [[nodiscard]] Rect cover(std::uint32_t glyph) const;
    /// The typeface as shaping needs it; its lengths are in parts of `unitsPerEm`.
    [[nodiscard]] hb_font_t* shaper() const;
    [[nodiscard]] double unitsPerEm() const { return _unitsPerEm; }

    /// From any thread, one letter at a time. `stroke` pixels thicker on every side. Nothing for a blank, and
    /// for one wider or higher than `limit`.
    [[nodiscard]] LetterPixels draw(std::uint32_t glyph, int emPixels, double stroke, int limit) const;

private:
    struct File;
    explicit Typeface(std::unique_ptr<File> file, Weight weight);

    std::unique_ptr<File> _file;
    Weight _weight;
    bool _isBold = false;
    double _unitsPerEm = 0, _ascent = 0, _descent = 0, _capHeight = 0;
};

}  // namespace pelk
