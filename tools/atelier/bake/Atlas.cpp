#include "atelier/bake/Atlas.h"

#include "atelier/bake/Packing.h"
#include "atelier/bake/Parallel.h"

#include <nlohmann/json.hpp>

#include <map>
#include <sstream>
#include <stdexcept>

namespace atelier {
namespace {

struct Sprite {
    Image image;
    PixelSize whole;     // before its borders were cut off
    PixelPlace trimmed;  // what was cut off at the left and the top
};

Sprite drawSprite(const Picture& picture, double pixelsPerUnit, AtlasFormat format) {
    Image image = render(picture, pixelsPerUnit);
    const PixelSize whole{image.width(), image.height()};
    if (format == AtlasFormat::regions) return {std::move(image), whole, {0, 0}};
    const PixelRect ink = inkOf(image);
    return {image.cut(ink.x, ink.y, ink.width, ink.height), whole, {ink.x, ink.y}};
}

std::string framesFile(const std::string& name, const std::string& pageName,
                       const std::vector<Picture>& pictures, const std::vector<Sprite>& sprites,
                       const Packing& packing, double pixelsPerUnit) {
    using Json = nlohmann::ordered_json;
    const std::string folder = name.substr(0, name.rfind('/') + 1);
    Json frames = Json::object();
    for (size_t i = 0; i < pictures.size(); ++i) {
        const std::string& picture = pictures[i].name;
        if (!picture.starts_with(folder)) {
            throw std::runtime_error(name + ": the frame " + picture + " must lie in the folder " + folder);
        }
        const Sprite& sprite = sprites[i];
        const int width = sprite.image.width(), height = sprite.image.height();
        frames[picture.substr(folder.size())] = {
            {"frame", {{"x", packing.places[i].x}, {"y", packing.places[i].y}, {"w", width}, {"h", height}}},
            {"rotated", false},
            {"trimmed", width != sprite.whole.width || height != sprite.whole.height},
            {"spriteSourceSize",
             {{"x", sprite.trimmed.x}, {"y", sprite.trimmed.y}, {"w", width}, {"h", height}}},
            {"sourceSize", {{"w", sprite.whole.width}, {"h", sprite.whole.height}}},
        };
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
    std::map<std::string, int> uses;
    for (const Picture& picture : pictures) {
        if (++uses[picture.name] > 1) throw std::runtime_error(name + ": two pictures named " + picture.name);
    }

    for (const ResolutionClass& resolution : bundle.classes()) {
        const double scale = pixelsPerUnit * resolution.scale;
        std::vector<Sprite> sprites(pictures.size(), Sprite{Image(0, 0), {}, {}});
        inParallel(pictures.size(), [&](size_t i) { sprites[i] = drawSprite(pictures[i], scale, format); });

        std::vector<PixelSize> sizes;
        for (const Sprite& sprite : sprites) sizes.push_back({sprite.image.width(), sprite.image.height()});
        const int longestSide = resolution.scale > 1 ? 4096 : 2048;
        const std::optional<Packing> packing = pack(sizes, longestSide);
        if (!packing) {
            throw std::runtime_error(withSuffix(name, resolution.suffix) +
                                     ": its pictures don't fit on a page of " + std::to_string(longestSide) +
                                     " pixels");
        }

        Image page(packing->page.width, packing->page.height);
        for (size_t i = 0; i < sprites.size(); ++i) {
            page.paste(sprites[i].image, packing->places[i].x, packing->places[i].y);
        }
        // A frame may be called like its atlas: loading.png lies in loading.atlas.
        const char* ending = format == AtlasFormat::frames ? "_page.png" : ".png";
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

void bakePicture(BundleWriter& bundle, const Picture& picture, double pixelsPerUnit) {
    for (const ResolutionClass& resolution : bundle.classes()) {
        const Image image = render(picture, pixelsPerUnit * resolution.scale);
        bundle.write(withSuffix(picture.name, resolution.suffix),
                     picture.name.ends_with(".jpg") ? encodeJpeg(image) : encodePng(image));
    }
}

}  // namespace atelier
