#include "vandrel/start/TownShow.h"

#include "quarlo/base/YieldHelper.h"
#include "quarlo/map/camera/CameraController.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::Footprint;

double distance(Cell a, Cell b) { return std::hypot(a.x - b.x, a.y - b.y); }

/// Its ground and a cell on every side, so that each house can be seen.
bool hasRoom(const StructureMap& map, Cell anchor, const quarlo::MapObject& object) {
    const Footprint size = object.getCellSize();
    bool free = true;
    quarlo::forEachCell({anchor.x + 1, anchor.y - 1}, {size.width + 2, size.height + 2}, [&](Cell cell) {
        free = free && map.isCellFree(cell) && map.getObjectGridValue(cell) != StructureMap::TILE::None;
    });
    // Those with cells of their own may hang over a street, and the map knows where.
    if (!object.getCells().empty()) return free;
    quarlo::forEachCell(anchor, size, [&](Cell cell) {
        free = free && map.getObjectGridValue(cell) == StructureMap::TILE::Open;
    });
    return free;
}

}  // namespace

TownShow::TownShow(const GameTables& tables, quarlo::TiledMap roads)
    : _tables(tables), _map(tables.map, std::move(roads)) {}

void TownShow::findGround() {
    const quarlo::MapGeometry& geometry = _map.geometry();
    for (int index = 0; index < geometry.cellCount(); ++index) {
        const Cell cell = geometry.cellAt(index);
        if (_map.getObjectGridValue(cell) == StructureMap::TILE::Open) _ground.push_back(cell);
    }
    const Cell center = _tables.misc.centerOfMap;
    std::sort(_ground.begin(), _ground.end(),
              [center](Cell a, Cell b) { return distance(a, center) < distance(b, center); });
}

TownShow::~TownShow() {
    _life.stop();
    while (!_map.getMapObjects().empty()) {
        const auto object = _map.getMapObjects().back();
        _map.removeMapObject(object);
        object->destroy();
    }
}

bool TownShow::place(const StructureRecord& record) {
    const auto object = std::make_shared<quarlo::MapObject>(_map.getObjectLayer());
    object->loadConfig(record.id, record);
    const auto spot = std::find_if(_ground.begin(), _ground.end(), [&](Cell cell) {
        return hasRoom(_map, cell, *object) && _map.canPlaceObject(*object, cell);
    });
    if (spot == _ground.end()) {
        object->destroy();
        return false;
    }
    _map.addMapObject(object, *spot);
    return true;
}

pelk::Task TownShow::build(std::size_t structures, quarlo::Slicing slicing) {
    quarlo::yieldHelper().start(slicing);
    findGround();
    bool grows = true;
    do {
        grows = false;
        for (const StructureRecord& record : _tables.structures) {
            if (record.type == "plot" || record.variations.empty()) continue;
            co_await quarlo::yieldHelper().yield(slicing);
            grows = place(record) || grows;
        }
    } while (grows && _map.getMapObjects().size() < structures);
    _map.recalculateZOrder(quarlo::Slicing::off);
    _life = quarlo::GameLoop([this](double seconds) {
        // Whoever is updated may leave the map, and take others along.
        const auto& objects = _map.getMapObjects();
        for (std::size_t i = 0; i < objects.size(); ++i) {
            const std::shared_ptr<quarlo::MapObject> object = objects[i];
            object->update(seconds);
        }
    });
}

}  // namespace vandrel
