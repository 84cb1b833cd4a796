/*
 * Builds the drawable parts of a map from a `TiledMap`: grids for tile layers, props for pictures
 * and skeletons for animated objects, all hung under `_main`. `load` goes through the layers in
 * turn and raises `_order` on the way; whatever is created takes the current value as its
 * priority, so the order of these calls matters. Decks are kept in `_decks` and shared by props
 * that show the same thing.
 */
#include "quarlo/map/TileGrid.h"

#include "quarlo/base/Random.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/PropFactory.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger tileGridLog(TileGrid::kClassName);
constexpr const char* skeletonLayer = "rig_objects";

/// Neighbours on the ground overlap by this much, so that their soft edges leave no seam.
constexpr double tileOverlap = 2;

/// A tile's place in the picture of its tileset, `number` counted from 0. It keeps half a pixel away from the
/// tiles beside it, whose colours would bleed into its corners.
pelk::UVQuad tileUV(const TiledMap::Tileset& tileset, int number, pelk::Size texture) {
    // Sizes are shares of the picture as the tileset states it, the edges half a pixel of the
    // texture as loaded. In a tileset of 4 columns, number 5 is column 1 of row 1.
    const double width = tileset.tileSize.width / tileset.imageSize.width;
    const double height = tileset.tileSize.height / tileset.imageSize.height;
    const double edgeX = texture.width > 0 ? 0.5 / texture.width : 0,
                 edgeY = texture.height > 0 ? 0.5 / texture.height : 0;
    const double left = number % tileset.columns() * width + edgeX,
                 top = number / tileset.columns() * height + edgeY;
    // `left` and `top` already contain one edge, so two come off to stay half a pixel inside on
    // the far side.
    const double right = left + width - 2 * edgeX, bottom = top + height - 2 * edgeY;
    return {{{left, top}, {right, top}, {right, bottom}, {left, bottom}}};
}

}  // namespace

void TileGrid::load(pelk::Node& origin, TiledMap map, const std::string& folder) {
    _folder = folder;
    _main.setParent(&origin);
    _layer->insert(_main);
    _size = {static_cast<double>(map.width), static_cast<double>(map.height)};
    map.convertToStaggered();
    for (TiledMap::Layer& layer : map.layers) {
        ++_order;
        if (!layer.visible) continue;
        if (layer.kind == TiledMap::Layer::Kind::tiles) addTiles(map, layer);
        if (layer.kind == TiledMap::Layer::Kind::objects) addObjects(map, layer);
    }
    tileGridLog.debug("Grid size:", map.width, map.height);
}

pelk::Prop& TileGrid::addProp() {
    pelk::Prop& prop = *_props.emplace_back(std::make_unique<pelk::Prop>());
    prop.setParent(&_main);
    prop.setPriority(_order);
    _layer->insert(prop);
    return prop;
}

void TileGrid::addTiles(const TiledMap& map, const TiledMap::Layer& layer) {
    // The prop gets one deck, so the first tile with a known tileset decides for the whole layer;
    // a layer without such a tile gets no prop.
    const auto first = std::find_if(layer.tiles.begin(), layer.tiles.end(),
                                    [&](int id) { return map.findTileset(id) != nullptr; });
    if (first == layer.tiles.end()) return;
    const TiledMap::Tileset& tileset = *map.findTileset(*first);

    auto grid = std::make_shared<pelk::TileGrid>(layer.width, layer.height, tileset.tileSize);
    // A short list leaves the remaining places unset, a long one is not written past the grid.
    const std::size_t count =
        std::min(layer.tiles.size(), static_cast<std::size_t>(layer.width * layer.height));
    for (std::size_t i = 0; i < count; ++i) {
        // In a layer 4 wide and 3 high, entry 0 goes to column 0 of row 2 and entry 5 to column 1
        // of row 1.
        const int place = static_cast<int>(i);
        // The file's first row is the highest, the grid's the lowest.
        grid->set(place % layer.width, layer.height - 1 - place / layer.width, layer.tiles[i]);
    }
    pelk::Prop& prop = addProp();
    prop.setLoc(layer.place);
    prop.setDeck(tileDeck(tileset));
    // Must come before the move below, which empties `grid`. The first tile layer built stays the
    // main one.
    if (!_mainGrid) _mainGrid = grid;
    prop.setGrid(std::move(grid));
}

std::shared_ptr<pelk::Deck> TileGrid::tileDeck(const TiledMap::Tileset& tileset) {
    // The prefix keeps tilesets apart from pictures, whose keys begin with a number. This refers
    // to the entry in the table, so the assignment at the end fills the cache.
    std::shared_ptr<pelk::Deck>& deck = _decks["tiles " + tileset.name];
    if (deck) return deck;
    auto tiles = std::make_shared<pelk::QuadListDeck>();
    const auto texture = deckService().getTextureData(_folder + tileset.image, Keep::forever).texture;
    tiles->setTexture(texture);
    // A tile of 64 by 32 is drawn as 66 by 34, one unit over on each side.
    const pelk::Size drawn{tileset.tileSize.width + tileOverlap, tileset.tileSize.height + tileOverlap};
    for (int number = 0; number < tileset.columns() * tileset.rows(); ++number) {
        tiles->items.push_back({pelk::Rect::centered(drawn), tileUV(tileset, number, texture->size())});
    }
    return deck = std::move(tiles);
}

void TileGrid::addObjects(const TiledMap& map, TiledMap::Layer& layer) {
    // Sorted before numbering, so that higher places get lower priorities; objects of equal height
    // keep their order.
    if (layer.topDown) {
        std::stable_sort(layer.objects.begin(), layer.objects.end(),
                         [](const auto& a, const auto& b) { return a.place.y > b.place.y; });
    }
    for (const TiledMap::Object& object : layer.objects) {
        // A layer at 4 with three objects uses 5, 6 and 7, and the next layer gets 8. Skipped
        // objects count too.
        ++_order;
        if (!object.visible || object.id == 0) continue;
        if (layer.name == skeletonLayer) {
            addSkeleton(object);
        } else {
            addPicture(map, object, layer.opacity);
        }
    }
}

void TileGrid::addPicture(const TiledMap& map, const TiledMap::Object& object, double opacity) {
    std::shared_ptr<pelk::Deck> deck = pictureDeck(map, object);
    if (!deck) {
        tileGridLog.warn("The map shows a tile that no tileset has:", object.id);
        return;
    }
    pelk::Prop& prop = addProp();
    prop.setDeck(std::move(deck));
    prop.setLoc(object.place);
    prop.setRot(-object.rotation);
    const auto shade = static_cast<float>(opacity);
    prop.setColor(shade, shade, shade, shade);
}

std::shared_ptr<pelk::Deck> TileGrid::pictureDeck(const TiledMap& map, const TiledMap::Object& object) {
    const TiledMap::Tileset* tileset = map.findTileset(object.id);
    if (!tileset) return nullptr;
    // A flip changes the deck's rectangle and so belongs to the key: 12 flipped both ways is
    // "12xy".
    const std::string key = std::to_string(object.id) + (object.flipX ? "x" : "") + (object.flipY ? "y" : "");
    std::shared_ptr<pelk::Deck>& known = _decks[key];
    if (known) return known;

    const int number = object.id - tileset->firstId;
    std::shared_ptr<pelk::QuadDeck> deck;
    pelk::Size size = tileset->tileSize;
    if (tileset->images.empty()) {
        deck = std::make_shared<pelk::QuadDeck>();
        const auto texture = deckService().getTextureData(_folder + tileset->image, Keep::forever).texture;
        deck->setTexture(texture);
        deck->setUVQuad(tileUV(*tileset, number, texture->size()));
    } else {
        const auto image = tileset->images.find(number);
        if (image == tileset->images.end()) return nullptr;
        const auto picture = deckService().deckForImage(_folder + image->second);
        size = picture->realSize;
        deck = picture;
    }
    // The place of a picture is the middle of its lower edge.
    pelk::Rect rect{-size.width / 2, 0, size.width / 2, size.height};
    // Swapped edges mirror the picture in place: -20 to 20 becomes 20 to -20. Upside down it still
    // covers 0 to its height.
    if (object.flipX) std::swap(rect.xMin, rect.xMax);
    if (object.flipY) std::swap(rect.yMin, rect.yMax);
    deck->setRect(rect);
    return known = std::move(deck);
}

void TileGrid::addSkeleton(const TiledMap::Object& object) {
    const auto record = config().mapObjects.find(object.id);
    // The id names a record of the configuration here, not a tile; one without a record is left
    // out silently.
    if (record == config().mapObjects.end()) return;
    auto skeleton =
        PropFactory::skeletonObject<SkeletonObject>(_layer, {.rig = rig({.file = record->second.file,
                                                                         .atlas = record->second.atlas,
                                                                         .runtime = RigRuntime::native,
                                                                         .scale = object.scale,
                                                                         .flip = {object.flipX, object.flipY},
                                                                         .animations = {{"idle", "idle"}}})});
    skeleton->getMainProp().setParent(&_main);
    skeleton->position(object.place);
    skeleton->setPriority(_order);
    skeleton->start();
    skeleton->setStartTime(randomSource().part() * skeleton->getAnimationLength());
    _skeletons.push_back(std::move(skeleton));
}

}  // namespace quarlo
