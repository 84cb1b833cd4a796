#pragma once

#include "pelk/time/Task.h"
#include "quarlo/base/GameLoop.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/game/map/StructureMap.h"

#include <memory>
#include <vector>

namespace vandrel {

/// The start city's streets with one of every structure along them, to walk the camera through.
class TownShow {
public:
    TownShow(const GameTables& tables, quarlo::TiledMap roads);
    ~TownShow();

    /// Builds it up, spread over frames: everything once, or again and again until so many structures stand.
    [[nodiscard]] pelk::Task build(std::size_t structures = 0, quarlo::Slicing slicing = quarlo::Slicing::on);
    [[nodiscard]] StructureMap& map() { return _map; }

private:
    void findGround();
    /// false when the town has no room for it.
    bool place(const StructureRecord& record);

    const GameTables& _tables;
    StructureMap _map;
    /// Building ground, the nearest to the middle of the town first.
    std::vector<quarlo::Cell> _ground;
    quarlo::GameLoop _life;
};

}  // namespace vandrel
