#pragma once

#include "quarlo/system/RenderService.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/map/FunMap.h"
#include "vandrel/game/map/StructureMap.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

/// The ground on which cities come and go: its streets and buildings, where it has fun, and which places on
/// the streets are free. It hands taps to whoever selects things on the map.
class MapController : public quarlo::TouchReceiver {
public:
    /// `roads` is the tile map that the tables name.
    explicit MapController(quarlo::TiledMap roads);

    [[nodiscard]] StructureMap& getMap() { return _map; }
    [[nodiscard]] FunMap& getFunMap() { return _funMap; }
    /// Its colour tints all buildings at once.
    [[nodiscard]] pelk::Node& getBuildingTint() { return _buildingTint; }

    /// From a parade's line-up to its end: signs over the map make way.
    void setShowsParade(bool shows) { _showsParade = shows; }
    [[nodiscard]] bool showsParade() const { return _showsParade; }

    /// All layers that move with the camera.
    [[nodiscard]] quarlo::LayerList getMapLayers() const;
    /// Those of them that are drawn.
    [[nodiscard]] quarlo::LayerList getVisibleLayers() const;
    /// Shows this place, and takes seven seconds to come that near: 1 is as far away as possible.
    void centerOnPosition(pelk::Vec2 position, double zoomCoefficient);

    // Free places on the streets: anchors of two by two street cells, for keys, pickups, protesters, cars.

    void collectStreetLocations();
    [[nodiscard]] const std::vector<quarlo::Cell>& getFreeStreetLocations() const { return _streetLocations; }
    void addStreetLocation(quarlo::Cell cell) { _streetLocations.push_back(cell); }
    void removeStreetLocation(quarlo::Cell cell);
    /// Draws `amount` places by chance and gives those on which an object of this size has room. All that
    /// were drawn leave the list, which is collected anew once it is empty.
    [[nodiscard]] std::vector<quarlo::Cell> getRandomStreetLocations(std::optional<quarlo::Footprint> size,
                                                                     int amount = 1);
    enum class Fun { only, preferNone };
    /// The same for protesters, who like it best where there is no fun.
    [[nodiscard]] std::vector<quarlo::Cell> getProtestersSpawnCells(int amount = 1,
                                                                    Fun fun = Fun::preferNone);

    /// Places with and without fun: their places in the list above, by the index of their cell on the map.
    /// Call `updateFunLocations` before you use those.
    using Locations = std::map<int, std::size_t>;
    void updateFunLocations();
    void setFunLocation(quarlo::Cell cell, bool fun);
    [[nodiscard]] const Locations& getFunLocations() const { return _funLocations; }
    [[nodiscard]] const Locations& getUnfunLocations() const { return _unfunLocations; }

    /// The ground on which decorations may stand.
    [[nodiscard]] const std::vector<quarlo::Cell>& getSidewalkLocations();

    /// What blocks a street now.
    void addRoadblock(const std::shared_ptr<quarlo::MapObject>& roadblock) {
        _roadblocks.push_back(roadblock);
    }
    void removeRoadblock(const std::shared_ptr<quarlo::MapObject>& roadblock) {
        std::erase(_roadblocks, roadblock);
    }
    [[nodiscard]] const std::vector<std::shared_ptr<quarlo::MapObject>>& getRoadblocks() const {
        return _roadblocks;
    }

    /// Is offered the taps on the map. The first ones are asked first; it must be taken out before it dies.
    void addSelector(quarlo::TouchReceiver& selector) { _selectors.push_back(&selector); }
    void removeSelector(quarlo::TouchReceiver& selector) { std::erase(_selectors, &selector); }
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

private:
    StructureMap _map;
    FunMap _funMap;
    pelk::Node _buildingTint;
    bool _showsParade = false;
    std::vector<quarlo::TouchReceiver*> _selectors;

    std::vector<quarlo::Cell> _streetLocations;
    std::optional<std::vector<quarlo::Cell>> _baseStreetNodes;  ///< as the bare ground has them
    Locations _funLocations, _unfunLocations;
    std::optional<std::vector<quarlo::Cell>> _sidewalks;
    std::vector<std::shared_ptr<quarlo::MapObject>> _roadblocks;
};

[[nodiscard]] MapController& getMapController();
[[nodiscard]] inline StructureMap& getMap() { return getMapController().getMap(); }

}  // namespace vandrel
