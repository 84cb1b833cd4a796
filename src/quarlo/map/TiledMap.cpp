#include "quarlo/map/TiledMap.h"

#include "pelk/base/Log.h"
#include "quarlo/base/strings.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

using pelk::findMember;
using pelk::Json;

/// Maps are read off the game thread, where the framework's loggers are not for.
void reportError(std::string_view message) {
    pelk::logLine(pelk::Severity::error, "quarlo.map.TileGrid", message);
}

/// A typing error in a file must not fill the memory.
constexpr int longestSide = 4096;
constexpr std::uint32_t flipXBit = 1u << 31, flipYBit = 1u << 30;

double numberOr(const Json& object, const char* key, double fallback) {
    return pelk::readNumber(object, key).value_or(fallback);
}

int sideOf(const Json& object, const char* key) {
    return std::clamp(pelk::readInt(object, key).value_or(0), 0, longestSide);
}

TiledMap::Object readObject(const Json& row) {
    const auto id = static_cast<std::uint32_t>(std::clamp(numberOr(row, "gid", 0), 0.0, 4294967295.0));
    const Json* properties = findMember(row, "properties");
    return {.id = static_cast<int>(id & ~(flipXBit | flipYBit)),
            .flipX = (id & flipXBit) != 0,
            .flipY = (id & flipYBit) != 0,
            .place = {numberOr(row, "x", 0), numberOr(row, "y", 0)},
            .rotation = numberOr(row, "rotation", 0),
            .scale = properties ? numberOr(*properties, "scale", 1) : 1,
            .visible = pelk::readBool(row, "visible").value_or(false)};
}

TiledMap::Layer readLayer(const Json& row) {
    TiledMap::Layer layer;
    const std::string type = pelk::readText(row, "type").value_or("");
    layer.kind = type == "tilelayer"     ? TiledMap::Layer::Kind::tiles
                 : type == "objectgroup" ? TiledMap::Layer::Kind::objects
                                         : TiledMap::Layer::Kind::other;
    layer.name = pelk::readText(row, "name").value_or("");
    layer.visible = pelk::readBool(row, "visible").value_or(false);
    layer.opacity = numberOr(row, "opacity", 1);
    layer.topDown = pelk::readText(row, "draworder") == "topdown";
    layer.width = sideOf(row, "width");
    layer.height = sideOf(row, "height");
    layer.place = {numberOr(row, "x", 0), numberOr(row, "y", 0)};
    if (const Json* data = findMember(row, "data"); data && data->is_array()) {
        for (const Json& value : *data) layer.tiles.push_back(pelk::asInt(value).value_or(0));
    }
    if (const Json* objects = findMember(row, "objects"); objects && objects->is_array()) {
        for (const Json& object : *objects) layer.objects.push_back(readObject(object));
    }
    return layer;
}

TiledMap::Tileset readTileset(const Json& row) {
    TiledMap::Tileset tileset;
    tileset.firstId = pelk::readInt(row, "firstgid").value_or(1);
    tileset.name = pelk::readText(row, "name").value_or("");
    tileset.image = pelk::readText(row, "image").value_or("");
    tileset.imageSize = {numberOr(row, "imagewidth", 0), numberOr(row, "imageheight", 0)};
    tileset.tileSize = {numberOr(row, "tilewidth", 0), numberOr(row, "tileheight", 0)};
    if (const Json* tiles = findMember(row, "tiles"); tiles && tiles->is_object()) {
        for (const auto& [number, tile] : tiles->items()) {
            if (const auto image = pelk::readText(tile, "image"))
                tileset.images[std::atoi(number.c_str())] = *image;
        }
    }
    return tileset;
}

/// How often a tile fits into the picture.
int fits(double whole, double part) {
    return part > 0 ? static_cast<int>(std::clamp(whole / part, 0.0, 1.0 * longestSide)) : 0;
}

}  // namespace

int TiledMap::Tileset::columns() const { return fits(imageSize.width, tileSize.width); }
int TiledMap::Tileset::rows() const { return fits(imageSize.height, tileSize.height); }

bool TiledMap::Tileset::holds(int id) const {
    if (!images.empty()) return images.contains(id - firstId);
    return id >= firstId && id < firstId + columns() * rows();
}

const TiledMap::Tileset* TiledMap::findTileset(int id) const {
    // Where two claim the same number, the later one has it.
    const auto found =
        std::find_if(tilesets.rbegin(), tilesets.rend(), [id](const Tileset& t) { return t.holds(id); });
    return found != tilesets.rend() ? &*found : nullptr;
}

void TiledMap::convertToStaggered() {
    if (!isometric) return;
    isometric = false;
    const double tw = tileSize.width, th = tileSize.height;
    for (Layer& layer : layers) {
        for (Object& object : layer.objects) {
            const double across = (object.place.x - object.place.y) / th * tw / 2;
            const double down = (object.place.x + object.place.y) / 2;
            object.place = {width * tw / 2 + across, height * th - down + th * (1 - th / tw)};
        }
        if (layer.kind != Layer::Kind::tiles) continue;

        const int w = layer.width, h = layer.height;
        std::vector<int> staggered(static_cast<std::size_t>(w) * static_cast<std::size_t>(h) * 2);
        for (int y = 0; y < h; ++y) {
            for (int x = 0; x < w; ++x) {
                const auto from = static_cast<std::size_t>(x + y * w);
                // Column -1 is the last place of the row before; the street codes rely on it.
                const int to = x + h / 2 - (x + y) / 2 - 1 + (x + y) * w;
                if (to < 0 || to >= static_cast<int>(staggered.size())) continue;
                staggered[static_cast<std::size_t>(to)] = from < layer.tiles.size() ? layer.tiles[from] : 0;
            }
        }
        layer.height = 2 * h;
        layer.tiles = std::move(staggered);
    }
}

std::optional<TiledMap> readTiledMap(const Json& file) {
    const std::string orientation = toLower(pelk::readText(file, "orientation").value_or(""));
    if (orientation != "isometric" && orientation != "staggered") {
        reportError("Map orientation is not staggered. Will not load grid.");
        return std::nullopt;
    }
    TiledMap map;
    map.isometric = orientation == "isometric";
    map.width = sideOf(file, "width");
    map.height = sideOf(file, "height");
    map.tileSize = {numberOr(file, "tilewidth", 0), numberOr(file, "tileheight", 0)};
    if (map.tileSize.width <= 0 || map.tileSize.height <= 0) {
        reportError("The map's tiles have no size. Will not load grid.");
        return std::nullopt;
    }
    if (const Json* layers = findMember(file, "layers"); layers && layers->is_array()) {
        for (const Json& layer : *layers) map.layers.push_back(readLayer(layer));
    }
    if (const Json* tilesets = findMember(file, "tilesets"); tilesets && tilesets->is_array()) {
        for (const Json& tileset : *tilesets) map.tilesets.push_back(readTileset(tileset));
    }
    return map;
}

}  // namespace quarlo
