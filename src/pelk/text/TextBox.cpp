#include "pelk/text/TextBox.h"

#include "pelk/base/letters.h"
#include "pelk/render/Shader.h"
#include "pelk/scene/Painter.h"
#include "pelk/text/Typefaces.h"
#include "pelk/text/layout.h"
#include "pelk/time/Clock.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <limits>
#include <vector>

namespace pelk {

namespace {

/// A letter on its sheet, ready to be drawn in the frame of the box.
struct LetterQuad {
    std::shared_ptr<TextureSource> sheet;
    std::array<Vec2, 4> corners;
    UVQuad uv;
    std::uint32_t letter = 0;
};

struct Shadow {
    std::shared_ptr<Font> font;
    Color color;
    Vec2 offset;
    std::vector<LetterQuad> quads;
};

double scaleOf(const Transform& transform) {
    return std::sqrt(std::abs(transform.a * transform.d - transform.b * transform.c));
}

void drawQuads(Painter& painter, const std::vector<LetterQuad>& quads, Vec2 offset, double revealedLetters) {
    for (const LetterQuad& quad : quads) {
        if (quad.letter >= revealedLetters) continue;
        std::array<Vec2, 4> corners = quad.corners;
        for (Vec2& corner : corners) corner = corner + offset;
        painter.quad(quad.sheet, corners, quad.uv, {});
    }
}

}  // namespace

struct TextBox::State {
    std::string text;
    std::shared_ptr<Font> font;
    TextRules rules;
    Rect rect;
    double textSize = 0, textScale = 1, smallestPart = 1, lineSpacing = 0;
    double shear = 0;
    bool yFlip = false;

    // Laid out when it is first asked for, and drawn on sheets for the size at which it is shown.
    bool isLaidOut = false;
    std::vector<PlacedGlyph> glyphs;
    std::optional<Rect> cover;
    std::uint32_t letterCount = 0;
    int emPixels = 0;
    std::vector<LetterQuad> quads;
    std::optional<Shadow> shadow;

    double lettersPerSecond = 0;  // 0 shows all
    double spoolBegin = 0;

    void layOutText() {
        if (isLaidOut) return;
        isLaidOut = true;
        emPixels = 0;
        quads.clear();
        if (shadow) shadow->quads.clear();
        rules.box = {std::abs(rect.width()), std::abs(rect.height())};
        constexpr double step = 0.94;
        double part = 1;
        do {
            layOutAt(part, text);
            part *= step;
        } while (part >= smallestPart && !fits());
        if (smallestPart < 1 && !fits()) cutAt(part / step);
        letterCount = 0;
        for (const PlacedGlyph& glyph : glyphs) letterCount = std::max(letterCount, glyph.letter + 1);
    }

    /// Shows as many letters as there is room for.
    void cutAt(double part) {
        std::size_t fitting = 0, tooLong = text.size();
        const auto layOutFirst = [&](std::size_t bytes) {
            std::string beginning = firstLetters(text, bytes);
            beginning.resize(beginning.find_last_not_of(' ') + 1);
            layOutAt(part, beginning + "…");
        };
        while (tooLong - fitting > 1) {
            const std::size_t middle = (fitting + tooLong) / 2;
            layOutFirst(middle);
            (fits() ? fitting : tooLong) = middle;
        }
        layOutFirst(fitting);
    }

    void layOutAt(double part, const std::string& shown) {
        rules.size = textSize * textScale * part;
        rules.lineSpacing = lineSpacing * part;
        glyphs.clear();
        if (font) layOut(shown, font->typefaces(), rules, glyphs);
        cover = findCover();
    }

    /// A single line may be higher than its box: it is meant so.
    [[nodiscard]] bool fits() const {
        if (!cover || rules.box.width <= 0) return true;
        const double line = glyphs.front().origin.y;
        const bool isSingle =
            std::ranges::all_of(glyphs, [&](const PlacedGlyph& glyph) { return glyph.origin.y == line; });
        return cover->width() <= rules.box.width && (isSingle || cover->height() <= rules.box.height);
    }

    /// From the layout, whose y grows downwards from the upper left corner, to the frame of the box.
    [[nodiscard]] Vec2 toBox(Vec2 place) const {
        const Rect box = rect.ordered();
        const double x = box.xMin + place.x;
        const double climb = shear * x;
        return {x, yFlip ? box.yMax - place.y + climb : box.yMin + place.y - climb};
    }

    /// What a rectangle around a letter's origin, in em and with y upwards, covers in the box.
    [[nodiscard]] std::array<Vec2, 4> cornersOf(const PlacedGlyph& glyph, const Rect& place) const {
        const auto corner = [&](double x, double y) {
            return toBox(glyph.origin + Vec2{x, -y} * rules.size);
        };
        return {corner(place.xMin, place.yMax), corner(place.xMax, place.yMax),
                corner(place.xMax, place.yMin), corner(place.xMin, place.yMin)};
    }

    [[nodiscard]] std::optional<Rect> findCover() const {
        constexpr double far = std::numeric_limits<double>::max();
        Rect all{far, far, -far, -far};
        for (const PlacedGlyph& glyph : glyphs) {
            const Rect letter = glyph.typeface->cover(glyph.glyph);
            if (letter.width() <= 0) continue;
            for (const Vec2 corner : cornersOf(glyph, letter)) all = all.with(corner);
        }
        if (all.xMin > all.xMax) return std::nullopt;
        return all;
    }

    /// The text shows once all its letters are there; those of another size do until then.
    void drawOnSheets(Painter& painter) {
        const int pixels = LetterSheets::drawnSize(rules.size * scaleOf(painter.toPixels()));
        if (pixels == emPixels) return;
        const bool isReady = fetchLetters(*font, pixels, painter);
        const bool isShadowReady = !shadow || fetchLetters(*shadow->font, pixels, painter);
        if (!isReady || !isShadowReady) return;
        emPixels = pixels;
        fillQuads(quads, *font);
        if (shadow) fillQuads(shadow->quads, *shadow->font);
    }

    [[nodiscard]] static LetterSheets::Key keyOf(const PlacedGlyph& glyph, const Font& look, int pixels) {
        return LetterSheets::key(*glyph.typeface, glyph.glyph, pixels, look.stroke() / look.size());
    }

    /// Whether all have come.
    [[nodiscard]] bool fetchLetters(const Font& look, int pixels, Painter& painter) const {
        LetterSheets& sheets = font->typefaces().sheets();
        bool haveCome = true;
        for (const PlacedGlyph& glyph : glyphs)
            haveCome = sheets.getInTime(keyOf(glyph, look, pixels), painter) && haveCome;
        return haveCome;
    }

    void fillQuads(std::vector<LetterQuad>& filled, const Font& look) const {
        filled.clear();
        for (const PlacedGlyph& glyph : glyphs) {
            const LetterSheets::Letter& letter = font->typefaces().sheets().get(keyOf(glyph, look, emPixels));
            if (!letter.sheet) continue;
            const Rect& uv = letter.uv;
            filled.push_back(
                {.sheet = letter.sheet,
                 .corners = cornersOf(glyph, letter.place),
                 .uv = {{{uv.xMin, uv.yMin}, {uv.xMax, uv.yMin}, {uv.xMax, uv.yMax}, {uv.xMin, uv.yMax}}},
                 .letter = glyph.letter});
        }
    }

    [[nodiscard]] double revealedLetters() const {
        if (lettersPerSecond <= 0) return letterCount;
        return (clock().elapsed() - spoolBegin) * lettersPerSecond;
    }

    /// Notes a setting that the layout depends on.
    template <class T>
    void set(T& setting, T value) {
        if (setting == value) return;
        setting = std::move(value);
        isLaidOut = false;
    }
};

TextBox::TextBox() : _state(std::make_unique<State>()) { _inheritsColor = false; }
TextBox::~TextBox() = default;

void TextBox::setString(std::string text) {
    _state->lettersPerSecond = 0;
    _state->set(_state->text, std::move(text));
}
const std::string& TextBox::getString() const { return _state->text; }

void TextBox::setFont(std::shared_ptr<Font> font) { _state->set(_state->font, std::move(font)); }
const std::shared_ptr<Font>& TextBox::getFont() const { return _state->font; }

void TextBox::setTextSize(double size) { _state->set(_state->textSize, size); }
double TextBox::getTextSize() const { return _state->textSize; }
void TextBox::setTextScale(double factor) { _state->set(_state->textScale, factor); }

void TextBox::setSmallestPart(double part) { _state->set(_state->smallestPart, part); }

void TextBox::setRect(const Rect& rect) { _state->set(_state->rect, rect); }
const Rect& TextBox::getRect() const { return _state->rect; }

void TextBox::setAlignment(HAlign horizontal, VAlign vertical) {
    _state->set(_state->rules.horizontal, horizontal);
    _state->set(_state->rules.vertical, vertical);
}
HAlign TextBox::getHorizontalAlignment() const { return _state->rules.horizontal; }
VAlign TextBox::getVerticalAlignment() const { return _state->rules.vertical; }
void TextBox::setWordBreak(WordBreak wordBreak) { _state->set(_state->rules.wordBreak, wordBreak); }
void TextBox::setLineSpacing(double spacing) { _state->set(_state->lineSpacing, spacing); }
void TextBox::setYFlip(bool flip) { _state->set(_state->yFlip, flip); }
void TextBox::setShear(double shear) { _state->set(_state->shear, shear); }

void TextBox::spool(std::string text, double speed) {
    setString(std::move(text));
    _state->lettersPerSecond = speed;
    _state->spoolBegin = clock().elapsed();
}

void TextBox::revealAll() { _state->lettersPerSecond = 0; }

bool TextBox::isSpooling() const {
    _state->layOutText();
    return _state->revealedLetters() < _state->letterCount;
}

std::optional<Rect> TextBox::getBounds() const {
    _state->layOutText();
    return _state->cover;
}

Size TextBox::getStringSize() const {
    const std::optional<Rect> cover = getBounds();
    return cover ? Size{cover->width(), cover->height()} : Size{};
}

void TextBox::setupShadow(std::shared_ptr<Font> font, Color color, Vec2 offset) {
    _state->emPixels = 0;
    _state->shadow = Shadow{.font = std::move(font), .color = color, .offset = offset};
}

void TextBox::setShader(std::shared_ptr<Shader> shader) {
    Prop::setShader(shader && shader->text ? shader->text : std::move(shader));
}

void TextBox::draw(Painter& painter) const {
    State& state = *_state;
    state.layOutText();
    if (state.glyphs.empty()) return;

    state.drawOnSheets(painter);
    const double revealed = state.revealedLetters();
    if (state.shadow) {
        const float opacity = painter.color().a;
        painter.pushColor(state.shadow->color * Color{opacity, opacity, opacity, opacity});
        drawQuads(painter, state.shadow->quads, state.shadow->offset, revealed);
        painter.pop();
    }
    drawQuads(painter, state.quads, {}, revealed);
}

}  // namespace pelk
