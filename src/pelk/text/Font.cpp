#include "pelk/text/Font.h"

#include "pelk/text/Typefaces.h"
#include "pelk/text/layout.h"

namespace pelk {

Font::Font(const std::string& path, double size, double stroke)
    : _typefaces(std::make_unique<Typefaces>(path)), _size(size), _stroke(stroke) {}

Font::~Font() = default;

void Font::preload(const std::string& text) {
    LetterSheets& sheets = _typefaces->sheets();
    const int emPixels = LetterSheets::drawnSize(_size);
    for (const PlacedGlyph& glyph : layOut(text, *_typefaces, {.size = _size})) {
        sheets.get(LetterSheets::key(*glyph.typeface, glyph.glyph, emPixels, _stroke / _size));
    }
}

}  // namespace pelk
