#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/geometry.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// A map file in the Tiled JSON format, as far as the game reads it. Tile ids count from 1 over all tilesets;
/// 0 is empty.
struct TiledMap {
    struct Tileset {
        int firstId = 1;
        std::string name;
        /// One picture with all tiles,
        std::string image;
        pelk::Size imageSize, tileSize;
        /// or a picture for each tile, by its number from 0.
        std::map<int, std::string> images;

        [[nodiscard]] int columns() const;
        [[nodiscard]] int rows() const;
        [[nodiscard]] bool holds(int id) const;
    };
    struct Object {
        int id = 0;
        bool flipX = false, flipY = false;
        pelk::Vec2 place;
        double rotation = 0;
        double scale = 1;
        bool visible = true;
    };
    struct Layer {
        enum class Kind { tiles, objects, other };

        Kind kind = Kind::other;
        std::string name;
        bool visible = false;
        double opacity = 1;
        /// Whether objects higher on the screen are drawn first.
        bool topDown = false;
        int width = 0, height = 0;
        /// Row by row from the top.
        std::vector<int> tiles;
        pelk::Vec2 place;
        std::vector<Object> objects;
    };

    bool isometric = false;
    int width = 0, height = 0;
    pelk::Size tileSize;
    std::vector<Layer> layers;
    std::vector<Tileset> tilesets;

    /// nullptr when no tileset has the tile.
    [[nodiscard]] const Tileset* findTileset(int id) const;
    /// Turns a map drawn along slanted axes into rows of staggered diamonds, as the rest of the game has
    /// them.
    void convertToStaggered();
};

/// Nothing, and an error, when the document is no map that can be shown. From any thread.
[[nodiscard]] std::optional<TiledMap> readTiledMap(const pelk::Json& file);

}  // namespace quarlo
