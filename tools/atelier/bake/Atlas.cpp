/*
 * Turns a list of pictures into an atlas: for each resolution class one page picture and a file
 * that says where each picture lies on it. bakeAtlas draws the pictures into sprites, packSprites
 * finds their places, and framesFile or regionsFile describes the result. Pictures, sprites and
 * places run in step: index i means the same picture in all three. Frames are cut and folded by
 * drawSprite before packing, while regions pass through whole.
 */
#include "atelier/bake/Atlas.h"

#include "atelier/bake/Packing.h"
#include "atelier/bake/Parallel.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <functional>
#include <map>
#include <sstream>
#include <stdexcept>

namespace atelier {
namespace {

/// Equal columns or rows: the page holds one, and the game draws it as wide as all.
struct Repeated {
    int at = 0, more = 0;
};

// A drawn picture with what is needed to put it back together: its size before cutting, where the
// cut part lay, and which lines were folded away.
struct Sprite {
    Image image;  // as the page holds it
    PixelSize whole{};
    PixelRect ink;  // what is left when the transparent borders are cut off
    // Counted from the corner of ink, not of the whole picture.
    Repeated columns, rows;
};

/// The longest stretch. It costs the game more quads, so it must be worth that.
template <class IsLikeNext>
Repeated findRepeated(int lines, int pixelsInLine, IsLikeNext isLikeNext) {
    // With lines of 100 pixels a stretch must save at least 20 of them; a shorter one gives {0,
    // 0}, which folds nothing.
    constexpr int enoughPixels = 2000;
    Repeated longest;
    for (int line = 0, first = 0; line + 1 < lines; ++line) {
        if (!isLikeNext(line)) {
            // This line differs from the next, so a new stretch can't begin before that one.
            first = line + 1;
        } else if (line + 1 - first > longest.more) {
            longest = {first, line + 1 - first};
        }
    }
    return longest.more * pixelsInLine < enoughPixels ? Repeated{} : longest;
}

Repeated repeatedColumns(const Image& image) {
    return findRepeated(image.width(), image.height(), [&](int x) {
        for (int y = 0; y < image.height(); ++y) {
            if (image.at(x, y) != image.at(x + 1, y)) return false;
        }
        return true;
    });
}

Repeated repeatedRows(const Image& image) {
    return findRepeated(image.height(), image.width(), [&](int y) {
        return std::equal(image.row(y), image.row(y) + image.width(), image.row(y + 1));
    });
}

/// Each repeated column and row once.
Image folded(const Image& image, Repeated columns, Repeated rows) {
    // Of ten columns with {3, 4}, 0 to 2 and 7 to 9 remain: six, where the fourth stands for the
    // old 3 to 7.
    Image once(image.width() - columns.more, image.height() - rows.more);
    for (int y = 0; y < once.height(); ++y) {
        // Rows up to the first equal one stay where they are; those below it skip its copies.
        const uint32_t* line = image.row(y <= rows.at ? y : y + rows.more);
        uint32_t* out = std::copy_n(line, columns.at, once.row(y));
        std::copy(line + columns.at + columns.more, line + image.width(), out);
    }
    return once;
}

Sprite drawSprite(const Picture& picture, double pixelsPerUnit, AtlasFormat format) {
    Image image = render(picture, pixelsPerUnit);
    const PixelSize whole{image.width(), image.height()};
    // The size was taken above because the image is moved away here. The ink stays empty, as
    // regionsFile doesn't read it.
    if (format == AtlasFormat::regions) return {std::move(image), whole, {}, {}, {}};
    const PixelRect ink = inkOf(image);
    image = image.cut(ink.x, ink.y, ink.width, ink.height);
    // Both are sought before folding: folding one way first would shorten the lines and change
    // whether the other way saves enough pixels.
    const Repeated columns = repeatedColumns(image), rows = repeatedRows(image);
    return {folded(image, columns, rows), whole, ink, columns, rows};
}

/// Pictures that look alike share their place.
std::optional<Packing> packSprites(const std::vector<Sprite>& sprites, int longestSide) {
    // The keys only refer to the images in sprites, which must not change while the map lives.
    // Images are compared by size and then by pixels, after folding, so two fields of different
    // width can share one piece and differ only in their repeats.
    std::map<std::reference_wrapper<const Image>, size_t, std::less<Image>> pictures;
    std::vector<PixelSize> pieces;
    std::vector<size_t> pieceOf;
    for (const Sprite& sprite : sprites) {
        // For a new picture, pieces.size() is the index that it gets in the next line; for a known
        // one, emplace keeps the earlier index.
        const auto [piece, isNew] = pictures.emplace(sprite.image, pieces.size());
        if (isNew) pieces.push_back({sprite.image.width(), sprite.image.height()});
        pieceOf.push_back(piece->second);
    }
    std::optional<Packing> packing = pack(pieces, longestSide);
    if (!packing) return std::nullopt;
    std::vector<PixelPlace> places;
    for (const size_t piece : pieceOf) places.push_back(packing->places[piece]);
    return Packing{packing->page, std::move(places)};
}

std::string framesFile(const std::string& name, const std::string& pageName,
                       const std::vector<Picture>& pictures, const std::vector<Sprite>& sprites,
                       const Packing& packing, double pixelsPerUnit) {
    using Json = nlohmann::ordered_json;
    // "ui/ui_1.atlas" gives "ui/". A name without a slash gives an empty folder, which fits every
    // picture.
    const std::string folder = name.substr(0, name.rfind('/') + 1);
    Json frames = Json::object();
    for (size_t i = 0; i < pictures.size(); ++i) {
        const std::string& picture = pictures[i].name;
        if (!picture.starts_with(folder)) {
            throw std::runtime_error(name + ": the frame " + picture + " must lie in the folder " + folder);
        }
        const Sprite& sprite = sprites[i];
        const PixelRect& ink = sprite.ink;
        Json& frame = frames[picture.substr(folder.size())];
        // The frame has the folded size, as on the page, and spriteSourceSize the cut size before
        // folding: ink 300 pixels wide with 200 repeated columns gives 100 and 300.
        frame = {
            {"frame",
             {{"x", packing.places[i].x},
              {"y", packing.places[i].y},
              {"w", sprite.image.width()},
              {"h", sprite.image.height()}}},
            {"rotated", false},
            {"trimmed", ink.width != sprite.whole.width || ink.height != sprite.whole.height},
            {"spriteSourceSize", {{"x", ink.x}, {"y", ink.y}, {"w", ink.width}, {"h", ink.height}}},
            {"sourceSize", {{"w", sprite.whole.width}, {"h", sprite.whole.height}}},
        };
        const Repeated &columns = sprite.columns, &rows = sprite.rows;
        if (columns.more == 0 && rows.more == 0) continue;
        frame["repeated"] = {
            {"x", columns.at}, {"columns", columns.more}, {"y", rows.at}, {"rows", rows.more}};
    }
    const Json file = {
        {"frames", frames},
        {"meta",
         {{"image", pageName},
          {"size", {{"w", packing.page.width}, {"h", packing.page.height}}},
          {"scale", pixelsPerUnit}}},
    };
    return file.dump(1) + "\n";
}

// Nothing is cut or folded here, so size and orig are equal and the offset is zero. That holds
// only as long as drawSprite leaves regions whole.
std::string regionsFile(const std::string& pageName, const std::vector<Picture>& pictures,
                        const std::vector<Sprite>& sprites, const Packing& packing) {
    std::ostringstream file;
    file << pageName.substr(pageName.rfind('/') + 1) << "\n"
         << "format: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n";
    for (size_t i = 0; i < pictures.size(); ++i) {
        const int width = sprites[i].image.width(), height = sprites[i].image.height();
        file << pictures[i].name << "\n  rotate: false\n"
             << "  xy: " << packing.places[i].x << ", " << packing.places[i].y << "\n"
             << "  size: " << width << ", " << height << "\n"
             << "  orig: " << width << ", " << height << "\n"
             << "  offset: 0, 0\n  index: -1\n";
    }
    return file.str();
}

}  // namespace

void bakeAtlas(BundleWriter& bundle, const std::string& name, AtlasFormat format,
               const std::vector<Picture>& pictures, double pixelsPerUnit) {
    // In framesFile a second picture of the same name would overwrite the entry of the first.
    std::map<std::string, int> uses;
    for (const Picture& picture : pictures) {
        if (++uses[picture.name] > 1) throw std::runtime_error(name + ": two pictures named " + picture.name);
    }

    for (const ResolutionClass& resolution : bundle.classes()) {
        const double scale = pixelsPerUnit * resolution.scale;
        // Image has no default constructor, hence the empty ones. Each call fills only its own
        // slot, so the slots need no lock.
        std::vector<Sprite> sprites(pictures.size(), Sprite{Image(0, 0), {}, {}, {}, {}});
        inParallel(pictures.size(), [&](size_t i) { sprites[i] = drawSprite(pictures[i], scale, format); });

        const int longestSide = resolution.scale > 1 ? 4096 : 2048;
        const std::optional<Packing> packing = packSprites(sprites, longestSide);
        if (!packing) {
            throw std::runtime_error(withSuffix(name, resolution.suffix) +
                                     ": its pictures don't fit on a page of " + std::to_string(longestSide) +
                                     " pixels");
        }

        // A new image is all zeros, so gaps between the pieces stay transparent. Sprites that
        // share a place paste the same pixels there again.
        Image page(packing->page.width, packing->page.height);
        for (size_t i = 0; i < sprites.size(); ++i) {
            page.paste(sprites[i].image, packing->places[i].x, packing->places[i].y);
        }
        // A frame may be called like its atlas: loading.png lies in loading.atlas.
        const char* ending = format == AtlasFormat::frames ? "_page.png" : ".png";
        // "ui/ui_1.atlas" gives "ui/ui_1_page.png" for frames, and with the suffix the file
        // "ui/ui_1_page--large.png".
        const std::string pageName = name.substr(0, name.rfind('.')) + ending;
        const std::string pageFile = withSuffix(pageName, resolution.suffix);
        bundle.write(pageFile, encodePng(page));
        // Frames name their page without the suffix, which the game adds by itself; regions name the very
        // file.
        bundle.write(withSuffix(name, resolution.suffix),
                     format == AtlasFormat::frames
                         ? framesFile(name, pageName, pictures, sprites, *packing, scale)
                         : regionsFile(pageFile, pictures, sprites, *packing));
    }
}

// With 0.5 pixels for each unit, a room 200 units wide becomes 100 pixels in the standard class,
// 200 in the large and 50 in the small one.
void bakePicture(BundleWriter& bundle, const Picture& picture, double pixelsPerUnit) {
    for (const ResolutionClass& resolution : bundle.classes()) {
        const Image image = render(picture, pixelsPerUnit * resolution.scale);
        bundle.write(withSuffix(picture.name, resolution.suffix),
                     picture.name.ends_with(".jpg") ? encodeJpeg(image) : encodePng(image));
    }
}

}  // namespace atelier
