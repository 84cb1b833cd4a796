#include "pelk/text/LetterSheets.h"

#include "pelk/scene/Painter.h"

#include <algorithm>
#include <functional>

namespace pelk {

namespace {

constexpr int sheetSize = 1024;
// Enough for every script a player's friends may write in. Beyond that, all letters are drawn anew.
constexpr int mostSheets = 16;
// Keeps neighbours apart when letters are shown smaller than they were drawn.
constexpr int margin = 1;

}  // namespace

std::size_t LetterSheets::Hash::operator()(const Key& key) const {
    const std::uint64_t look =
        std::uint64_t{key.glyph} << 32 | std::uint64_t{key.emPixels} << 16 | key.stroke;
    return std::hash<const void*>()(key.typeface) ^ std::hash<std::uint64_t>()(look * 0x9E3779B97F4A7C15u);
}

int LetterSheets::drawnSize(double shownPixels) {
    // A few sizes, 1.2 to 1.7 times as large as they are shown: letters are sharp wherever they stand between
    // two pixels, and stay so while a popup grows.
    for (const int size : {16, 23, 32, 45, 64, 91, 128, 181}) {
        if (size >= shownPixels * 1.2) return size;
    }
    return 256;
}

LetterSheets::Key LetterSheets::key(const Typeface& typeface, std::uint32_t glyph, int emPixels,
                                    double strokeByEm) {
    const double stroke = std::clamp(strokeByEm, 0.0, 1.0) * emPixels;
    return {&typeface, glyph, static_cast<std::uint16_t>(emPixels), static_cast<std::uint16_t>(stroke * 16)};
}

const LetterSheets::Letter& LetterSheets::get(const Key& key) {
    const auto known = _letters.find(key);
    if (known != _letters.end()) return known->second;

    return keep(key, draw(key));
}

const LetterSheets::Letter* LetterSheets::getInTime(const Key& key, Painter& painter) {
    if (const auto known = _letters.find(key); known != _letters.end()) return &known->second;
    if (!_awaited.empty()) {
        _arrivals.run();
        if (const auto arrived = _letters.find(key); arrived != _letters.end()) return &arrived->second;
    }
    // While others are being drawn, this one would have to wait for its turn.
    if (_awaited.empty() && painter.hasTimeForLetter()) return &get(key);
    drawBesideTheGame(key);
    return nullptr;
}

void LetterSheets::drawBesideTheGame(const Key& key) {
    if (!_awaited.insert(key).second) return;
    const auto drawn = std::make_shared<Drawn>();
    _drawer.run(
        [key, drawn] {
            *drawn = draw(key);
            return true;
        },
        [this, key, drawn](bool) {
            _awaited.erase(key);
            keep(key, *drawn);
        });
}

const LetterSheets::Letter& LetterSheets::keep(const Key& key, const Drawn& drawn) {
    Letter letter = place(drawn);
    return _letters.insert_or_assign(key, std::move(letter)).first->second;
}

LetterSheets::Drawn LetterSheets::draw(const Key& key) {
    // A letter too large for a sheet is drawn smaller and looks a little soft.
    Drawn drawn{.emPixels = key.emPixels};
    while (true) {
        const double stroke = key.stroke / 16.0 * drawn.emPixels / key.emPixels;
        drawn.pixels = key.typeface->draw(key.glyph, drawn.emPixels, stroke, sheetSize - 2 * margin);
        if (!drawn.pixels.opacity.empty() || drawn.emPixels < 16) return drawn;
        drawn.emPixels /= 2;
    }
}

LetterSheets::Letter LetterSheets::place(const Drawn& drawn) {
    const LetterPixels& pixels = drawn.pixels;
    if (pixels.opacity.empty()) return {};

    const int width = pixels.width + 2 * margin, height = pixels.height + 2 * margin;
    const Spot spot = reserve(width, height);
    _sheet->update(spot.x + margin, spot.y + margin, pixels.width, pixels.height, pixels.opacity);

    const double size = sheetSize, em = drawn.emPixels;
    const double left = pixels.left - margin, top = pixels.top + margin;
    return {.sheet = _sheet,
            .uv = {spot.x / size, spot.y / size, (spot.x + width) / size, (spot.y + height) / size},
            .place = {left / em, (top - height) / em, (left + width) / em, top / em}};
}

LetterSheets::Spot LetterSheets::reserve(int width, int height) {
    for (Shelf& shelf : _shelves) {
        const bool fits = height <= shelf.height && height * 4 >= shelf.height * 3;
        if (!fits || shelf.used + width > sheetSize) continue;
        shelf.used += width;
        return {shelf.used - width, shelf.y};
    }
    int y = _shelves.empty() ? 0 : _shelves.back().y + _shelves.back().height;
    if (!_sheet || y + height > sheetSize) {
        startSheet();
        y = 0;
    }
    _shelves.push_back({.y = y, .height = height, .used = width});
    return {0, y};
}

void LetterSheets::startSheet() {
    if (_sheets == mostSheets) {
        _letters.clear();
        _sheets = 0;
    }
    _sheet = std::make_shared<Texture>();
    _sheet->setMask(sheetSize, sheetSize);
    _shelves.clear();
    ++_sheets;
}

}  // namespace pelk
