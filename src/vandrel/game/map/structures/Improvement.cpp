#include "vandrel/game/map/structures/Improvement.h"

#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

std::vector<std::shared_ptr<Building>> Improvement::getObjectsInImprovementRange() const { return {}; }
void Improvement::setOffset(int offsetId) { _offsetId = offsetId; }
void Improvement::onSelected(Quiet quiet) { Structure::onSelected(quiet); }
void Improvement::onDeselected() { Structure::onDeselected(); }
void Improvement::onMapAdd() { Structure::onMapAdd(); }
void Improvement::onMapRemoval() { Structure::onMapRemoval(); }

pelk::Json Improvement::serialize() const {
    pelk::Json record = Structure::serialize();
    if (_offsetId) record["offsetId"] = *_offsetId;
    return record;
}

void Improvement::deserialize(const quarlo::SavedRecord& record) {
    Structure::deserialize(record);
    record.read("offsetId", _offsetId);
}

}  // namespace vandrel
