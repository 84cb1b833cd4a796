#include "vandrel/game/map/structures/GuestBuilding.h"

#include "vandrel/game/map/structures/Foundation.h"

namespace vandrel {

void GuestBuilding::showGround() const {
    if (getRecord().type == StructureType::foundation) Foundation::showGround(*this, getFun().current <= 0);
}

void GuestBuilding::addFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    Building::addFun(amount, source);
    showGround();
}

void GuestBuilding::addImprovedFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    Building::addImprovedFun(amount, source);
    _addedFun += amount;
}

bool GuestBuilding::isVisitable() const { return _oldId != quarlo::typeId(Foundation::kClassName); }

void GuestBuilding::deserialize(const quarlo::SavedRecord& record) {
    Building::deserialize(record);
    record.read("__oldId", _oldId);
    showGround();
}

}  // namespace vandrel
