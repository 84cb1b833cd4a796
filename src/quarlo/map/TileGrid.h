#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/scene/TileGrid.h"
#include "quarlo/map/TiledMap.h"
#include "quarlo/rig/SkeletonObject.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// Draws a map's ground: layers of tiles, and pictures and skeletons that stand on them.
class TileGrid {
public:
    static constexpr const char* kClassName = "quarlo.map.TileGrid";

    explicit TileGrid(std::shared_ptr<pelk::Layer> layer) : _layer(std::move(layer)) {}

    /// Picture names are taken from `folder`.
    void load(pelk::Node& origin, TiledMap map, const std::string& folder);
    /// The priority of what was drawn last: whatever stands on the ground comes above it.
    [[nodiscard]] int getOrder() const { return _order; }
    /// The grid of the lowest layer of tiles; nullptr without one.
    [[nodiscard]] const std::shared_ptr<pelk::TileGrid>& getMainGrid() const { return _mainGrid; }
    /// The map's size in tiles, as the file tells it.
    [[nodiscard]] pelk::Size getSize() const { return _size; }
    /// Moves the whole ground.
    [[nodiscard]] pelk::Prop& getMainProp() { return _main; }

private:
    void addTiles(const TiledMap& map, const TiledMap::Layer& layer);
    void addObjects(const TiledMap& map, TiledMap::Layer& layer);
    void addPicture(const TiledMap& map, const TiledMap::Object& object, double opacity);
    void addSkeleton(const TiledMap::Object& object);
    pelk::Prop& addProp();
    [[nodiscard]] std::shared_ptr<pelk::Deck> tileDeck(const TiledMap::Tileset& tileset);
    [[nodiscard]] std::shared_ptr<pelk::Deck> pictureDeck(const TiledMap& map,
                                                          const TiledMap::Object& object);

    std::shared_ptr<pelk::Layer> _layer;
    std::string _folder;
    pelk::Size _size;
    std::shared_ptr<pelk::TileGrid> _mainGrid;
    pelk::Prop _main;
    std::vector<std::unique_ptr<pelk::Prop>> _props;
    std::vector<std::unique_ptr<SkeletonObject>> _skeletons;
    std::map<std::string, std::shared_ptr<pelk::Deck>> _decks;
    int _order = 0;
};

}  // namespace quarlo
