/*
 * Picks the typeface for each letter: the font's own file first, then a device font, whose choice
 * is remembered. All fonts share one stock of opened files, which lives as long as one of them
 * holds it.
 */
#include "pelk/text/Typefaces.h"

#include "pelk/base/Log.h"

namespace pelk {

std::shared_ptr<TextStock> TextStock::get() {
    static std::weak_ptr<TextStock> shared;
    std::shared_ptr<TextStock> stock = shared.lock();
    if (!stock) {
        stock = std::make_shared<TextStock>();
        shared = stock;
    }
    return stock;
}

namespace {

/// Many Latin fonts have a few Greek letters as signs (π, µ, Ω), which would stand out in a Greek name.
bool isStraySign(const Typeface& typeface, char32_t letter) {
    // The micro sign U+00B5 lies outside this range and stays with the main font.
    const bool isGreek = letter >= U'\u0370' && letter <= U'\u03FF';
    return isGreek && !typeface.has(U'α');
}

}  // namespace

Typefaces::Typefaces(const std::string& path) : _stock(TextStock::get()) {
    auto& file = _stock->files[path];
    if (!file) file = Typeface::open(path);
    if (!file) {
        logLine(Severity::error, "pelk.Font", "No font in the file, a font of the device is used: " + path);
        // The substitute is stored under the path, so the next font with this path gets it without
        // another attempt or log line.
        file = _stock->deviceFonts.find('a', true);
    }
    _main = file.get();
}

const Typeface* Typefaces::find(char32_t letter) const {
    if (_main && _main->has(letter) && !isStraySign(*_main, letter)) return _main;

    const auto known = _substitutes.find(letter);
    // May be nullptr: a letter that was not found is remembered too.
    if (known != _substitutes.end()) return known->second;
    const bool bold = _main && _main->isBold();
    return _substitutes[letter] = _stock->deviceFonts.find(letter, bold).get();
}

}  // namespace pelk
