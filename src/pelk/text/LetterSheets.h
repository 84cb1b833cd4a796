#pragma once

#include "pelk/base/GameThread.h"
#include "pelk/files/FileWorker.h"
#include "pelk/render/Texture.h"
#include "pelk/text/Typeface.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace pelk {

class Painter;

/// The drawn letters of all fonts, side by side on a few textures, so that a screen full of text is one draw
/// call. Sheets are only ever added to: what a text box took from one stays right as long as it keeps the
/// sheet.
class LetterSheets {
public:
    struct Key {
        const Typeface* typeface;  // lives longer than the sheets
        std::uint32_t glyph;
        std::uint16_t emPixels;
        std::uint16_t stroke;  // in 16ths of a pixel

        friend bool operator==(const Key&, const Key&) = default;
    };
    struct Letter {
        std::shared_ptr<TextureSource> sheet;  // none for a blank
        Rect uv;
        /// Where the picture goes, in em around the letter's origin, y upwards.
        Rect place;
    };

    /// The em's pixels on the sheet for letters whose em takes `shownPixels` on the screen.
    [[nodiscard]] static int drawnSize(double shownPixels);
    [[nodiscard]] static Key key(const Typeface& typeface, std::uint32_t glyph, int emPixels,
                                 double strokeByEm);
    /// Draws the letter when it is asked for the first time. Valid until the next call.
    const Letter& get(const Key& key);
    /// A letter of what is being shown. A few new ones are drawn at once; a new screen has a hundred, which
    /// would make the frame late: they are drawn beside the game, and nullptr until they have come.
    const Letter* getInTime(const Key& key, Painter& painter);

private:
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    struct Drawn {
        int emPixels = 0;
        LetterPixels pixels;
    };
    struct Spot {
        int x = 0, y = 0;
    };
    struct Shelf {
        int y = 0, height = 0, used = 0;
    };

    [[nodiscard]] static Drawn draw(const Key& key);
    const Letter& keep(const Key& key, const Drawn& drawn);
    [[nodiscard]] Letter place(const Drawn& drawn);
    void drawBesideTheGame(const Key& key);
    [[nodiscard]] Spot reserve(int width, int height);
    void startSheet();

    std::unordered_map<Key, Letter, Hash> _letters;
    std::shared_ptr<Texture> _sheet;  // the one that is being filled
    std::vector<Shelf> _shelves;
    int _sheets = 0;

    std::unordered_set<Key, Hash> _awaited;
    GameThread _arrivals;
    FileWorker _drawer{_arrivals};  // last: ends before what it draws for
};

}  // namespace pelk
