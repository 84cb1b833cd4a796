/*
 * Reads one font file through two libraries that share its bytes: HarfBuzz gives the measures and
 * shapes for layout, FreeType turns single letters into grey pixels. Opening builds both sides and
 * hands them to the constructor, which takes the measures in em. Drawing then loads an outline,
 * adjusts it, lays a stroke band around it if asked, and merges the filled shapes into one
 * picture. FreeType is called only while `turn` is locked, because the open typefaces share one
 * library.
 */
#include "pelk/text/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <unordered_map>

namespace pelk {

namespace {

constexpr int boldWeight = 600;
// At 56 pixels an em this is a strength of 2 pixels, or 128 in FreeType's units.
constexpr double bolderByEm = 1.0 / 28;
constexpr double point = 64;  // FreeType counts in 64ths of a pixel

/// FreeType serves one thread at a time, and letters are also drawn beside the game.
std::mutex turn;

template <class T, auto release>
struct Release {
    void operator()(T* handle) const { release(handle); }
};
template <class T, auto release>
using Handle = std::unique_ptr<T, Release<T, release>>;

using Library = std::remove_pointer_t<FT_Library>;

/// Lives as long as a typeface needs it.
std::shared_ptr<Library> library() {
    // The caller must hold `turn`, as `open` does. The weak pointer lets the library go with the
    // last file that uses it; a later call starts it anew.
    static std::weak_ptr<Library> shared;
    if (auto running = shared.lock()) return running;

    FT_Library opened = nullptr;
    if (FT_Init_FreeType(&opened) != 0) return nullptr;
    const std::shared_ptr<Library> running(opened, FT_Done_FreeType);
    shared = running;
    return running;
}

// Owns the arrays of a FreeType outline. A copy would free them a second time, and the library
// must outlive it.
class Outline {
public:
    Outline(FT_Library library, FT_UInt points, FT_UInt contours) : _library(library) {
        if (FT_Outline_New(library, points, static_cast<FT_Int>(contours), &_outline) != 0) _outline = {};
        // FreeType sets the counts to the full size, but the stroker appends behind them, so they
        // have to start at 0.
        _outline.n_points = 0;
        _outline.n_contours = 0;
    }
    ~Outline() { FT_Outline_Done(_library, &_outline); }
    Outline(const Outline&) = delete;
    Outline& operator=(const Outline&) = delete;

    [[nodiscard]] FT_Outline* get() { return &_outline; }

private:
    FT_Library _library;
    FT_Outline _outline{};
};

/// The band of `stroke` pixels on both sides of the letter's edge.
std::unique_ptr<Outline> edgeBand(FT_Library library, FT_Outline& letter, double stroke) {
    FT_Stroker opened = nullptr;
    if (FT_Stroker_New(library, &opened) != 0) return nullptr;
    const Handle<std::remove_pointer_t<FT_Stroker>, FT_Stroker_Done> stroker(opened);
    // The radius is in 64ths too: a stroke of 3 pixels becomes 192.
    FT_Stroker_Set(opened, std::lround(stroke * point), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                   0);

    FT_UInt points = 0, contours = 0;
    // A blank letter gives no points. After nullptr `draw` goes on with the bare letter.
    if (FT_Stroker_ParseOutline(opened, &letter, false) != 0 ||
        FT_Stroker_GetCounts(opened, &points, &contours) != 0 || points == 0 || points > 30000) {
        return nullptr;
    }
    auto band = std::make_unique<Outline>(library, points, contours);
    if (band->get()->points) FT_Stroker_Export(opened, band->get());
    return band;
}

/// Some typefaces put a dot into the zero's eye. In small bold print it makes 1,200 read 1,288.
void openEye(FT_Outline& zero) {
    // `contours` holds the index of each contour's last point. With ends at 11, 23 and 31 the
    // third contour is dropped and 24 points stay. The outline is loaded again for every drawing,
    // so the cut does not last.
    constexpr short edgeAndEye = 2;
    if (zero.n_contours != edgeAndEye + 1) return;
    zero.n_contours = edgeAndEye;
    zero.n_points = static_cast<short>(zero.contours[edgeAndEye - 1] + 1);
}

LetterPixels emptyPixels(FT_Outline& widest, int limit) {
    FT_BBox box;
    FT_Outline_Get_CBox(&widest, &box);
    const auto down = [](FT_Pos at) { return static_cast<int>(std::floor(at / point)); };
    const auto up = [](FT_Pos at) { return static_cast<int>(std::ceil(at / point)); };
    const double width = box.xMax / point - box.xMin / point, height = box.yMax / point - box.yMin / point;
    // Rounding outwards can add almost two pixels, hence the 1 taken off: with a limit of 64, a
    // shape from -0.5 to 62.5 is 63 wide and takes the 64 columns from -1 to 63.
    if (width <= 0 || height <= 0 || width > limit - 1 || height > limit - 1) return {};

    LetterPixels pixels{.width = up(box.xMax) - down(box.xMin),
                        .height = up(box.yMax) - down(box.yMin),
                        .left = down(box.xMin),
                        .top = up(box.yMax)};
    pixels.opacity.resize(static_cast<std::size_t>(pixels.width) * pixels.height);
    return pixels;
}

/// A band that is thicker than a letter's eye is wide leaves a hole there. So every pixel that is clearly
/// less than `stroke` away from the letter is filled; the band then draws the smooth edge.
void closeEyes(LetterPixels& pixels, double stroke) {
    // A stroke of 4 fills up to 3 pixels away; one below 2 fills nothing.
    const double reach = stroke - 1;
    if (reach < 1) return;

    // How far away the letter is in the same row.
    std::vector<int> aside(pixels.opacity.size());
    // One pass from each side, keeping the smaller distance; the start value `width` means that no
    // letter was met yet. In a row of six with the letter at 2, the passes give 7 8 0 1 2 3 and 2
    // 1 0 9 8 7, together 2 1 0 1 2 3.
    for (int y = 0; y < pixels.height; ++y) {
        const std::size_t row = static_cast<std::size_t>(y) * pixels.width;
        int left = pixels.width, right = pixels.width;
        for (int x = 0; x < pixels.width; ++x) {
            left = pixels.opacity[row + x] >= 128 ? 0 : left + 1;
            aside[row + x] = left;
        }
        for (int x = pixels.width - 1; x >= 0; --x) {
            right = pixels.opacity[row + x] >= 128 ? 0 : right + 1;
            aside[row + x] = std::min(aside[row + x], right);
        }
    }

    // Goes through a disc row by row: with a reach of 3, a row 2 away counts up to 2.24 pixels
    // aside. The distances were taken before the filling, so filled pixels do not spread further.
    for (int dy = -static_cast<int>(reach); dy <= reach; ++dy) {
        const double nearEnough = std::sqrt(reach * reach - dy * dy);
        for (int y = std::max(0, -dy); y < std::min(pixels.height, pixels.height - dy); ++y) {
            const std::size_t row = static_cast<std::size_t>(y) * pixels.width;
            const std::size_t other = static_cast<std::size_t>(y + dy) * pixels.width;
            for (int x = 0; x < pixels.width; ++x) {
                if (aside[other + x] <= nearEnough) pixels.opacity[row + x] = 255;
            }
        }
    }
}

/// Adds a shape to what is drawn already: where both cover a pixel, the stronger one counts.
void fill(FT_Library library, FT_Outline& shape, LetterPixels& pixels) {
    // Drawn into a cleared buffer of its own, so that the merge can compare it with what is there
    // already.
    std::vector<std::uint8_t> opacity(pixels.opacity.size());
    FT_Bitmap bitmap{};
    bitmap.rows = pixels.height;
    bitmap.width = pixels.width;
    bitmap.pitch = pixels.width;
    bitmap.buffer = opacity.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;

    // FreeType puts the origin into the bitmap's lower left corner. With height 12 and top 10 the
    // shape reaches 2 pixels below the baseline, so it is lifted by 2. Afterwards it is moved
    // back, and the caller's outline stays where it was.
    const auto dx = static_cast<FT_Pos>(-pixels.left * point);
    const auto dy = static_cast<FT_Pos>((pixels.height - pixels.top) * point);
    FT_Outline_Translate(&shape, dx, dy);
    FT_Outline_Get_Bitmap(library, &shape, &bitmap);
    FT_Outline_Translate(&shape, -dx, -dy);
    std::transform(opacity.begin(), opacity.end(), pixels.opacity.begin(), pixels.opacity.begin(),
                   [](std::uint8_t p, std::uint8_t q) { return std::max(p, q); });
}

}  // namespace

struct Typeface::File {
    ~File() {
        // The last owner may let go on any thread, so the lock is taken here. The face goes first:
        // it needs the library and reads from `content`, which is released after this body.
        const std::lock_guard lock(turn);
        face.reset();
        library.reset();
    }

    std::shared_ptr<Library> library;
    Handle<hb_blob_t, hb_blob_destroy> content;
    Handle<hb_font_t, hb_font_destroy> shaper;
    Handle<std::remove_pointer_t<FT_Face>, FT_Done_Face> face;  // only draws, once the typeface is open
    std::unordered_map<std::uint32_t, Rect> covers;
};

std::shared_ptr<const Typeface> Typeface::open(const std::string& path, int index, Weight weight) {
    // Declared before the lock, so on a failed return the lock is released first. The other way
    // round, the destructor of `File` would wait for a mutex that its own thread holds.
    auto file = std::make_unique<File>();
    const std::lock_guard lock(turn);
    file->library = library();
    file->content.reset(hb_blob_create_from_file_or_fail(path.c_str()));
    if (!file->library || !file->content) return nullptr;

    unsigned length = 0;
    const char* bytes = hb_blob_get_data(file->content.get(), &length);
    FT_Face face = nullptr;
    if (FT_New_Memory_Face(file->library.get(), reinterpret_cast<const FT_Byte*>(bytes), length, index,
                           &face) != 0) {
        return nullptr;
    }
    file->face.reset(face);
    // HarfBuzz reads the tables of an SFNT file, and `draw` needs outlines, so other formats are
    // refused.
    if (!FT_IS_SCALABLE(face) || !FT_IS_SFNT(face)) return nullptr;

    // The font keeps its own reference to the face, so this handle may end with the function.
    const Handle<hb_face_t, hb_face_destroy> shapes(hb_face_create(file->content.get(), index));
    file->shaper.reset(hb_font_create(shapes.get()));
    return std::shared_ptr<const Typeface>(new Typeface(std::move(file), weight));
}

Typeface::Typeface(std::unique_ptr<File> file, Weight weight) : _file(std::move(file)), _weight(weight) {
    const FT_Face face = _file->face.get();
    // Comes first, because everything below, `cover` included, divides by it. The lock is held by
    // `open` here, so `draw` must not be called.
    _unitsPerEm = hb_face_get_upem(hb_font_get_face(shaper()));
    _ascent = face->ascender / _unitsPerEm;
    // FreeType's descender is negative below the baseline: -200 of 1000 units becomes 0.2.
    _descent = -face->descender / _unitsPerEm;
    const FT_UInt capital = FT_Get_Char_Index(face, 'H');
    _capHeight = capital ? cover(capital).yMax : 0.7;
    const auto* table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
    _isBold = table ? table->usWeightClass >= boldWeight : face->style_flags & FT_STYLE_FLAG_BOLD;
}

Typeface::~Typeface() = default;

bool Typeface::has(char32_t letter) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaper(), letter, &glyph);
}

Rect Typeface::cover(std::uint32_t glyph) const {
    // Some files have no table of it: then the whole letter is read.
    const auto [known, isNew] = _file->covers.try_emplace(glyph);
    // A glyph without extents keeps the default Rect and is not asked for again.
    Rect& cover = known->second;
    hb_glyph_extents_t extents{};
    if (isNew && hb_font_get_glyph_extents(shaper(), glyph, &extents)) {
        // HarfBuzz measures the height downwards from the top, so it is negative: in 1000 units, a
        // top of 700 and a height of -710 put the lower edge at -0.01.
        const double left = extents.x_bearing / _unitsPerEm, top = extents.y_bearing / _unitsPerEm;
        cover = {left, top + extents.height / _unitsPerEm, left + extents.width / _unitsPerEm, top};
    }
    return cover;
}

hb_font_t* Typeface::shaper() const { return _file->shaper.get(); }

LetterPixels Typeface::draw(std::uint32_t glyph, int emPixels, double stroke, int limit) const {
    const std::lock_guard lock(turn);
    const FT_Face face = _file->face.get();
    const FT_Library library = _file->library.get();
    // The size is state of the shared face, so it is set for every letter.
    if (FT_Set_Pixel_Sizes(face, 0, emPixels) != 0 ||
        FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
        return {};
    }
    FT_Outline& letter = face->glyph->outline;
    // Where all letters are of one width, codes are written, and there the dot tells a zero from an O.
    if (glyph == FT_Get_Char_Index(face, '0') && !FT_IS_FIXED_WIDTH(face)) openEye(letter);
    // Before the band is made, so that the stroke surrounds the bolder shape.
    if (_weight == Weight::bolder) FT_Outline_Embolden(&letter, std::lround(emPixels * bolderByEm * point));

    const auto band = stroke > 0 ? edgeBand(library, letter, stroke) : nullptr;
    LetterPixels pixels = emptyPixels(band ? *band->get() : letter, limit);
    if (pixels.opacity.empty()) return pixels;
    // The order matters: `closeEyes` measures from the letter's pixels, so the band may be added
    // only afterwards, or it would count as letter.
    fill(library, letter, pixels);
    if (band) {
        closeEyes(pixels, stroke);
        fill(library, *band->get(), pixels);
    }
    return pixels;
}

}  // namespace pelk
