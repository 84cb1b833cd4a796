#pragma once

#include "pelk/scene/TileGrid.h"
#include "pelk/time/Task.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/map/CellIndex.h"
#include "quarlo/map/CellPrioritySetter.h"
#include "quarlo/map/MapGeometry.h"
#include "quarlo/map/MapObject.h"
#include "quarlo/map/TileGrid.h"

#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// The isometric map: its ground, what each cell holds, the objects that stand on it, and who is drawn before
/// whom. The game says what the tile values mean.
class Map {
public:
    static constexpr const char* kClassName = "quarlo.map.Map";

    /// Every cell begins with the value `fill`.
    Map(int columns, int rows, pelk::Size cell, int fill = 1);
    virtual ~Map();

    [[nodiscard]] const MapGeometry& getGeometry() const { return _geometry; }
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getObjectLayer() const { return _layer; }
    [[nodiscard]] pelk::Node& getOrigin() { return _origin; }
    /// Draws the ground. Names of pictures are taken from `folder`.
    void initBackground(TiledMap map, const std::string& folder);
    [[nodiscard]] TileGrid& getBackground() { return _background; }

    // Tile values. The overlay shows them as they are; the game asks for them as they were when they last
    // settled, so that a structure which is being placed disturbs nobody.

    [[nodiscard]] int getShownValue(Cell cell) const;
    /// Nothing outside of the map.
    [[nodiscard]] std::optional<int> getObjectGridValue(Cell cell) const;
    /// The values that all cells show, by their numbers in `getGeometry`.
    [[nodiscard]] const std::vector<int>& getGridValues() const { return _values; }
    /// The ground's own, whatever stands on it. 0 outside of the map.
    [[nodiscard]] int getOriginalObjectGridValue(Cell cell) const;
    enum class Lasting { untilObjectLeaves, forever };
    void setObjectGridValue(Cell cell, int value, Lasting lasting = Lasting::untilObjectLeaves);
    struct CellValue {
        Cell cell;
        int value = 0;
    };
    /// The values under a footprint as they are shown, to be put back later.
    [[nodiscard]] std::vector<CellValue> getObjectGridValues(Cell anchor, Footprint footprint) const;
    void setObjectGridValues(const std::vector<CellValue>& values,
                             Lasting lasting = Lasting::untilObjectLeaves);
    /// Whether each of these cells shows one of the values.
    [[nodiscard]] bool areGridCellsSpecificValues(Cell anchor, Footprint footprint,
                                                  const std::vector<int>& values) const;
    /// Replaces values by others.
    void convertObjectGridAtCells(const std::vector<Cell>& cells, const std::map<int, int>& conversion,
                                  Lasting lasting = Lasting::forever);
    /// Calls back for each cell whose shown value the map writes.
    void addAfterUpdateGridValueAction(std::function<void(Cell)> action) {
        _afterUpdate.push_back(std::move(action));
    }
    /// Shows a value, which counts only after `initGrid`.
    void showObjectGridValue(Cell cell, int value);
    /// Makes what is shown count.
    virtual void initGrid();
    /// Cells next to this one, those outside of the map included.
    enum class Corners { without, with };
    [[nodiscard]] static std::vector<Cell> getNeighbors(Cell cell, Corners corners);
    /// The neighbours with one of these values.
    [[nodiscard]] std::vector<Cell> getNeighbors(Cell cell, Corners corners,
                                                 const std::vector<int>& tileTypes) const;
    /// How far apart two cells lie that differ by this much; with the extra half from the origin of the one
    /// to the middle of the other.
    enum class ExtraHalf { no, yes };
    [[nodiscard]] pelk::Vec2 getOffsetFromCell(Cell difference, ExtraHalf extraHalf = ExtraHalf::no) const {
        const double half = extraHalf == ExtraHalf::yes ? _geometry.getCellSize().height / 2 : 0;
        return _geometry.getOffsetFromCell(difference) + pelk::Vec2{0, half};
    }
    [[nodiscard]] MapGeometry::Tile getGridPosFromWorld(pelk::Vec2 world) const {
        return MapGeometry::getCellToGridCoords(_geometry.getCellPosFromWorld(world));
    }
    /// The middle of a tile.
    [[nodiscard]] pelk::Vec2 gridToWorld(MapGeometry::Tile tile) const {
        return _geometry.getWorldPosFromCell(MapGeometry::getGridToCellCoords(tile));
    }
    /// The cells that an object on `anchor` covers.
    [[nodiscard]] static std::vector<Cell> getCellIndices(Cell anchor, Footprint footprint);

    /// Draws each value as that tile of a strip, counted from 1.
    void initGridTexture(const std::string& texture, int tiles = 3);
    virtual void fadeInGrid();
    void fadeOutGrid();

    // Objects.

    [[nodiscard]] std::shared_ptr<MapObject> getObjectOnCell(Cell cell) const;
    [[nodiscard]] bool isCellFree(Cell cell) const;
    [[nodiscard]] bool areCellsFree(Cell anchor, Footprint footprint) const;
    [[nodiscard]] virtual bool canPlaceObject(const MapObject& object, Cell anchor) const;

    enum class Tiles { settle, onlyShow };
    /// The spot must be free: see `canPlaceObject`.
    void addMapObject(const std::shared_ptr<MapObject>& object, Cell anchor, Tiles tiles = Tiles::settle);
    /// The ground gets its own values back. The object is its callers' to destroy.
    void removeMapObject(const std::shared_ptr<MapObject>& object);
    /// Places its picture there, also before it is on the map.
    void setObjectCellPos(MapObject& object, Cell anchor) const;
    /// The anchor to which its picture was placed.
    [[nodiscard]] Cell getCellPosFromObjectWorld(const MapObject& object) const;
    /// Writes one value, or without one the object's own, over the cells that it covers.
    void setObjectGrid(const MapObject& object, std::optional<int> value, Tiles tiles = Tiles::settle);

    using ObjectCallback = std::function<void(const std::shared_ptr<MapObject>&)>;
    /// Calls back when an object comes or goes. Each owner has one such callback; nullptr takes it back.
    void setMapObjectAddCallback(const void* owner, ObjectCallback callback);
    void setMapObjectRemovalCallback(const void* owner, ObjectCallback callback);

    /// The objects whose anchors lie less than `halfSize` cells away on both axes.
    [[nodiscard]] std::vector<std::shared_ptr<MapObject>> getCloseObjects(Cell center,
                                                                          Footprint halfSize) const;
    /// Calls `visit(object)` for the same ones. Nobody may come or go meanwhile.
    template <class Visit>
    void visitCloseObjects(Cell center, Footprint halfSize, Visit visit) const {
        _nearby.visit({center.x - halfSize.width, center.y - halfSize.height},
                      {center.x + halfSize.width, center.y + halfSize.height}, visit);
    }
    /// The objects of a kind in front of a cell, seen on the screen: `width` cells side by side and
    /// `distance` cells down.
    template <class Kind = MapObject>
    [[nodiscard]] std::vector<std::shared_ptr<Kind>> getObjectsBelowCell(Cell cell, int distance = 1,
                                                                         int width = 3) const {
        std::vector<std::shared_ptr<Kind>> found;
        visitObjectsBelowCell(cell, distance, width, [&](const std::shared_ptr<MapObject>& object) {
            if (auto wanted = std::dynamic_pointer_cast<Kind>(object)) found.push_back(std::move(wanted));
        });
        return found;
    }
    /// Calls `visit(object)` for the same ones. Nobody may come or go meanwhile.
    template <class Visit>
    void visitObjectsBelowCell(Cell cell, int distance, int width, Visit visit) const {
        const auto objectAt = [&](int place) {
            const int shift = place / distance - width / 2, down = place % distance;
            return getObjectOnCell({cell.x + shift + down, cell.y + shift - down});
        };
        for (int place = 0; place < distance * width; ++place) {
            const auto object = objectAt(place);
            bool isNew = object != nullptr;
            for (int earlier = 0; isNew && earlier < place; ++earlier) isNew = objectAt(earlier) != object;
            if (isNew) visit(object);
        }
    }
    /// The object of a kind, and for which the filter holds, whose place is nearest; or nullptr.
    template <class Kind = MapObject>
    [[nodiscard]] std::shared_ptr<Kind> getClosestObject(
        pelk::Vec2 world, const std::function<bool(const Kind&)>& filter = {}) const {
        std::shared_ptr<Kind> closest;
        double least = 0;
        for (const auto& object : _objects) {
            auto candidate = std::dynamic_pointer_cast<Kind>(object);
            if (!candidate || (filter && !filter(*candidate))) continue;
            const pelk::Vec2 way = candidate->getProp().getLoc() - world;
            const double distance = std::abs(way.x) + std::abs(way.y);
            if (closest && distance >= least) continue;
            closest = std::move(candidate);
            least = distance;
        }
        return closest;
    }
    [[nodiscard]] const std::vector<std::shared_ptr<MapObject>>& getMapObjects() const { return _objects; }

    // Draw order.

    /// Ranks everything anew, spread over frames. Calls during a run lead to one further run.
    void recalculateZOrder(Slicing slicing = Slicing::on);
    [[nodiscard]] bool isRanking() const { return _ordering.isRunning(); }
    /// What stands keeps its place in the order until the next run.
    void stopZOrder() { _ordering.stop(); }
    /// Finds out which cells need a priority; the first run does it, too.
    void initCellPrioritySetters();
    /// The priority of whoever moves across the cell. Nothing before the first run, and where nobody walks or
    /// drives.
    [[nodiscard]] std::optional<double> getCellPriority(Cell cell) const;
    void setCellPriority(Cell cell, double priority);
    /// The priority of the cell on which the object's anchor stands.
    [[nodiscard]] std::optional<double> getObjectPriority(const MapObject& object) const {
        return getCellPriority(object.getCellPos());
    }
    /// A priority above everything that stands on the map.
    [[nodiscard]] double getHighestPriority() const { return _highestPriority; }

protected:
    /// Draws these values in place of the map's own; nullptr gives those back.
    void showInOverlay(std::shared_ptr<pelk::TileGrid> values) {
        _overlay.setGrid(values ? std::move(values) : _shownValues);
    }
    /// Whether something moves across the cell, so that it needs a priority of its own. Only the ground's own
    /// values may decide: the answer is kept as long as those stay.
    [[nodiscard]] virtual bool hasCellPriority(Cell /*cell*/) const { return true; }

private:
    pelk::Task keepOrder(Slicing slicing);
    pelk::Task orderObjects(Slicing slicing);
    [[nodiscard]] double priorityOf(int rank) const;

    MapGeometry _geometry;
    std::shared_ptr<pelk::Layer> _layer;
    pelk::Node _origin;
    TileGrid _background;
    pelk::Prop _overlay;

    std::shared_ptr<pelk::TileGrid> _shownValues;
    std::vector<int> _values, _groundValues;
    std::vector<std::function<void(Cell)>> _afterUpdate;

    std::vector<std::shared_ptr<MapObject>> _objects;
    std::vector<std::shared_ptr<MapObject>> _objectOn;  // for every cell
    CellIndex<std::shared_ptr<MapObject>> _nearby;
    std::map<const void*, ObjectCallback> _onAdd, _onRemoval;

    pelk::TaskHandle _ordering;
    bool _orderAgain = false;
    std::vector<CellPrioritySetter> _cellPrioritySetters;  // from the back; none before the first run
    std::vector<double> _cellPriorities;                   // for every cell; 0 where nobody walks or drives
    double _highestPriority = 0;
};

}  // namespace quarlo
