#include "vandrel/game/map/parade/Roadworks.h"

#include "quarlo/base/Random.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/player/Player.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {

Roadworks::Roadworks(std::shared_ptr<pelk::Layer> layer) : StreetObject(std::move(layer)) {
    const RoadworksSettings& settings = tables().roadworks;
    loadConfig(ID, settings.rig);
    if (settings.animations.empty()) return;
    const std::string& animation = quarlo::randomSource().pick(settings.animations);
    for (quarlo::SkeletonObject* skeleton : getSkeletons()) {
        skeleton->switchAnimation(animation, quarlo::Playing::inLoop);
    }
}

double Roadworks::getProgress() const {
    const double span = _removalTime - _appearTime;
    return span > 0 ? std::clamp((gameController().getTime() - _appearTime) / span, 0.0, 1.0) : 1;
}

double Roadworks::getSpeedUpPrice() const {
    const RoadworksSettings& settings = tables().roadworks;
    const double whole =
        settings.removalCost + settings.removalCostPlayerLevelMultiplier * player().getLevel();
    return std::floor(whole * (1 - getProgress()) / 5 + 0.5) * 5;
}

pelk::Json Roadworks::serialize() const {
    pelk::Json record = StreetObject::serialize();
    record["appearTime"] = _appearTime;
    record["removalTime"] = _removalTime;
    return record;
}

void Roadworks::deserialize(const quarlo::SavedRecord& record) {
    StreetObject::deserialize(record);
    record.read("appearTime", _appearTime);
    record.read("removalTime", _removalTime);
}

}  // namespace vandrel
