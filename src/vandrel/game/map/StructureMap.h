#pragma once

#include "quarlo/map/Map.h"
#include "vandrel/config/MapSettings.h"

namespace vandrel {

/// The city's map: its streets, sidewalks and building ground, and the rule for what may stand where.
class StructureMap : public quarlo::Map {
public:
    static constexpr const char* kClassName = "vandrel.game.map.StructureMap";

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

    [[nodiscard]] bool canPlaceObject(const quarlo::MapObject& object, quarlo::Cell anchor) const override;

protected:
    [[nodiscard]] bool hasCellPriority(quarlo::Cell cell) const override;
};

}  // namespace vandrel
