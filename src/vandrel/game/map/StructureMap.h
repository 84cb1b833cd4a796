#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/map/Map.h"
#include "quarlo/map/Pathfinder.h"
#include "vandrel/config/map.h"

#include <memory>
#include <optional>
#include <set>
#include <vector>

namespace vandrel {

class FunIndicationShader;
struct StructureRecord;

/// The city's map: its streets, sidewalks and building ground, and the rule for what may stand where. It
/// lasts for the whole run; cities come and go on it.
class StructureMap : public quarlo::Map {
public:
    static constexpr pelk::Size CELL_SIZE{184, 124};
    static constexpr int GRIDTEXTURE_TILES = 9;
    /// The draw priority of what is being placed: above everything that stands.
    static constexpr double TOP_PRIORITY = 10000000;

    /// What a cell is. Objects write the codes of their own cells over the ground's while they stand there.
    struct TILE {
        enum Code {
            None = 0,
            Open = 1,
            Selected = 2,
            Street = 3,
            OpenStreet = 4,    ///< a street with something on it that can be driven over
            OpenSidewalk = 5,  ///< ground under a decoration
            ZebraStrip = 6,
            Blocked = 7,
            StreetBlocked = 8,  ///< where cars drive out of the city
            Busy = 9,           ///< ground without fun, while something is being placed
        };
    };

    /// `roads` is the tile map that the settings name.
    StructureMap(const MapSettings& settings, quarlo::TiledMap roads);
    ~StructureMap() override;

    // Placement

    [[nodiscard]] bool canPlaceObject(const quarlo::MapObject& object, quarlo::Cell anchor) const override;
    /// The overlay shows where this one may stand: stands have rules of their own.
    void markPossibleLocations(const StructureRecord& kind);
    /// Marks the ground without fun, and shows the overlay.
    void fadeInGrid() override;
    /// Call it once all objects of a city stand.
    void initGrid() override;

    // Streets

    [[nodiscard]] bool isStreet(quarlo::Cell cell) const;
    /// Residents stay off the streets, but use their crossings.
    [[nodiscard]] bool canWalkOn(quarlo::Cell cell) const;
    /// Whether all this ground is street now: what stands there may hide it.
    [[nodiscard]] bool isDrivable(quarlo::Cell anchor, quarlo::Footprint size) const;
    /// The anchor of a block of two by two street cells that holds this one: cars, floats and roadworks stand
    /// on such blocks.
    [[nodiscard]] std::optional<quarlo::Cell> getAnchorPos(quarlo::Cell cell) const;
    /// For residents, who go no further than the first cell without fun.
    [[nodiscard]] quarlo::Pathfinder& getPeepPathfinder() { return _peepPathfinder; }
    [[nodiscard]] quarlo::Pathfinder& getFriendPeepPathfinder() { return _friendPeepPathfinder; }

    // What the camera sees

    /// From now on objects are shown while they are near the screen, and hidden elsewhere.
    void enableObjectCulling();
    [[nodiscard]] const std::vector<std::shared_ptr<quarlo::MapObject>>& getVisibleObjects() const {
        return _visibleObjects;
    }
    /// Whatever brings fun shines here: it decides where the city has its colours. Never shown itself.
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getColoringLayer() const { return _coloringLayer; }
    /// From now on the city is grey where nothing shines. Needs the main frame buffer.
    void showColoring();
    /// nullptr until then.
    [[nodiscard]] FunIndicationShader* getFunIndicationShader() const { return _funIndicationShader.get(); }

protected:
    [[nodiscard]] bool hasCellPriority(quarlo::Cell cell) const override;

private:
    void readCodes(const quarlo::TiledMap& roads);
    [[nodiscard]] bool refusesStands(quarlo::Cell cell) const;
    /// Brings the overlay for stands up to date.
    void showToStands(quarlo::Cell cell);
    void cull();

    /// The overlay's values while a stand is placed, and the cells that were ever refused to stands.
    std::shared_ptr<pelk::TileGrid> _cornerGrid;
    std::set<int> _cornerGridIndexes;
    quarlo::Pathfinder _peepPathfinder, _friendPeepPathfinder;
    std::shared_ptr<pelk::Layer> _coloringLayer;
    std::unique_ptr<FunIndicationShader> _funIndicationShader;

    /// What decides who is shown.
    struct View {
        quarlo::Cell center;
        int reach = 0;
        friend bool operator==(const View&, const View&) = default;
    };

    quarlo::GameLoop _culling;
    std::optional<View> _view;  ///< of the last culling; nothing when objects have come or gone since
    // Sorted by address. The second list is only kept for its memory.
    std::vector<std::shared_ptr<quarlo::MapObject>> _visibleObjects, _found;
};

}  // namespace vandrel
