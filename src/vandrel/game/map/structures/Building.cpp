#include "vandrel/game/map/structures/Building.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/map/structures/Improvement.h"

#include <algorithm>

namespace vandrel {

pelk::Node& Building::baseProp() { return mapController().getBuildingTint(); }

void Building::loadConfig(const StructureRecord& record, int variation, int rotation) {
    Structure::loadConfig(record, variation, rotation);
    prop().setColorParent(&baseProp());
    _fun = {record.funStart, record.funCapacity};
}

void Building::setFun(const Fun& fun) { _fun = fun; }
void Building::addFun(double /*amount*/, const std::shared_ptr<quarlo::Object>& /*source*/) {}
void Building::addImprovedFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    addFun(amount, source);
}
bool Building::isDecaying() const { return false; }
void Building::refreshFunProgressBar() {}
void Building::setReady() { _working = false; }
void Building::startWorking() { _working = true; }
void Building::addImprovement(const std::shared_ptr<Improvement>& /*improvement*/) {}
void Building::removeImprovement(const std::shared_ptr<Improvement>& /*improvement*/) {}
bool Building::canInfluence() const { return record().influenceRadius > 0 && record().influencePower > 0; }
void Building::influence(const std::shared_ptr<Building>& building) { _buildings.insert(building); }
void Building::uninfluence(const std::shared_ptr<Building>& building) { _buildings.erase(building); }

bool Building::isGrayBuilding() const {
    const std::vector<std::string>& grey = tables().map.greyBuildings;
    return std::find(grey.begin(), grey.end(), getId()) != grey.end();
}

void Building::onSelected(Quiet quiet) { Structure::onSelected(quiet); }
void Building::onDeselected() { Structure::onDeselected(); }
void Building::onMapAdd() { Structure::onMapAdd(); }
void Building::onMapRemoval() { Structure::onMapRemoval(); }
void Building::update(double seconds) { Structure::update(seconds); }
void Building::setPriority(double priority) { Structure::setPriority(priority); }
void Building::setVisible(bool visible) { Structure::setVisible(visible); }

pelk::Json Building::serialize() const {
    pelk::Json record = Structure::serialize();
    record["fun"] = _fun.current;
    record["working"] = _working;
    return record;
}

void Building::deserialize(const quarlo::SavedRecord& record) {
    Structure::deserialize(record);
    _fun.current = 0;
    record.read("fun", _fun.current);
    _working = false;
    record.read("working", _working);
}

}  // namespace vandrel
