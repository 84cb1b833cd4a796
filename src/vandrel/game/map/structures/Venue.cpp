#include "vandrel/game/map/structures/Venue.h"

#include "vandrel/game/Game.h"

namespace vandrel {

double Venue::getFinalUpgradeYield() const { return getCoinsPerMinute(); }
std::optional<double> Venue::timeTillFillup() const { return std::nullopt; }
void Venue::harvestCoins() {}
void Venue::influence(const std::shared_ptr<Building>& building) { Building::influence(building); }
void Venue::uninfluence(const std::shared_ptr<Building>& building) { Building::uninfluence(building); }
void Venue::onSelected(Quiet quiet) { Building::onSelected(quiet); }
void Venue::onMapRemoval() { Building::onMapRemoval(); }
void Venue::update(double seconds) { Building::update(seconds); }
void Venue::setPriority(double priority) { Building::setPriority(priority); }

pelk::Json Venue::serialize() const {
    pelk::Json record = Building::serialize();
    record["coins"] = _coins;
    return record;
}

void Venue::deserialize(const quarlo::SavedRecord& record) {
    Building::deserialize(record);
    record.read("coins", _coins);
}

}  // namespace vandrel
