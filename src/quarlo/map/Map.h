#pragma once

#include "pelk/scene/TileGrid.h"
#include "pelk/time/Task.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/map/CellIndex.h"
#include "quarlo/map/MapGeometry.h"
#include "quarlo/map/MapObject.h"
#include "quarlo/map/TileGrid.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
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
    /// The ground's own, whatever stands on it. 0 outside of the map.
    [[nodiscard]] int getOriginalObjectGridValue(Cell cell) const;
    enum class Lasting { untilObjectLeaves, forever };
    void setObjectGridValue(Cell cell, int value, Lasting lasting = Lasting::untilObjectLeaves);
    /// Only shown; `initGrid` makes it count.
    void showObjectGridValue(Cell cell, int value);
    /// Makes what is shown count.
    virtual void initGrid();
    /// Cells next to this one, those outside of the map included.
    enum class Corners { without, with };
    [[nodiscard]] static std::vector<Cell> getNeighbors(Cell cell, Corners corners);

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
    /// Writes one value, or without one the object's own, over the cells that it covers.
    void setObjectGrid(const MapObject& object, std::optional<int> value, Tiles tiles = Tiles::settle);

    using ObjectCallback = std::function<void(const std::shared_ptr<MapObject>&)>;
    /// One for each owner; nullptr takes it back.
    void setMapObjectAddCallback(const void* owner, ObjectCallback callback);
    void setMapObjectRemovalCallback(const void* owner, ObjectCallback callback);

    /// Those whose anchors lie less than `halfSize` cells away on both axes.
    [[nodiscard]] std::vector<std::shared_ptr<MapObject>> getCloseObjects(Cell center,
                                                                          Footprint halfSize) const;
    /// Calls `visit(object)` for the same ones. Nobody may come or go meanwhile.
    template <class Visit>
    void visitCloseObjects(Cell center, Footprint halfSize, Visit visit) const {
        _nearby.visit({center.x - halfSize.width, center.y - halfSize.height},
                      {center.x + halfSize.width, center.y + halfSize.height}, visit);
    }
    /// Those in front of a cell, seen on the screen: `width` cells side by side and `distance` cells down.
    [[nodiscard]] std::vector<std::shared_ptr<MapObject>> getObjectsBelowCell(Cell cell, int distance = 1,
                                                                              int width = 3) const;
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
    [[nodiscard]] const std::vector<std::shared_ptr<MapObject>>& getMapObjects() const { return _objects; }

    // Draw order.

    /// Ranks everything anew, spread over frames. Calls during a run lead to one further run.
    void recalculateZOrder(Slicing slicing = Slicing::on);
    [[nodiscard]] bool isRanking() const { return _ordering.isRunning(); }
    /// For whoever moves across the cell. Nothing before the first run, and where nobody walks or drives.
    [[nodiscard]] std::optional<double> getCellPriority(Cell cell) const;
    /// Above everything that stands on the map.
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
    [[nodiscard]] std::vector<Cell> findRankedCells() const;
    [[nodiscard]] double priorityOf(int rank) const;

    MapGeometry _geometry;
    std::shared_ptr<pelk::Layer> _layer;
    pelk::Node _origin;
    TileGrid _background;
    pelk::Prop _overlay;

    std::shared_ptr<pelk::TileGrid> _shownValues;
    std::vector<int> _values, _groundValues;

    std::vector<std::shared_ptr<MapObject>> _objects;
    std::vector<std::shared_ptr<MapObject>> _objectOn;  // for every cell
    CellIndex<std::shared_ptr<MapObject>> _nearby;
    std::map<const void*, ObjectCallback> _onAdd, _onRemoval;

    pelk::TaskHandle _ordering;
    bool _orderAgain = false;
    std::vector<Cell> _rankedCells;  // none before the first run
    std::vector<int> _cellRanks;     // for every cell; 0 where nobody walks or drives
    double _highestPriority = 0;
};

}  // namespace quarlo
