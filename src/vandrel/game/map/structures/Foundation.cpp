#include "vandrel/game/map/structures/Foundation.h"

namespace vandrel {

void Foundation::loadConfig(const StructureRecord& record, int variation, int rotation) {
    Building::loadConfig(record, variation, rotation);
    setFun({0, 1000});
}

void Foundation::addFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    Building::addFun(amount, source);
    updateFoundationVisual();
}

void Foundation::updateFoundationVisual(Dust /*dust*/) {}
void Foundation::onSelected(Quiet quiet) { Building::onSelected(quiet); }

void Foundation::deserialize(const quarlo::SavedRecord& record) {
    Building::deserialize(record);
    updateFoundationVisual(Dust::no);
}

}  // namespace vandrel
