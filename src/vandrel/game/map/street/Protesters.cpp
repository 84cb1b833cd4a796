#include "vandrel/game/map/street/Protesters.h"

#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/StreetObject.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger protestersLog(Protesters::kClassName);

/// The health between two animations, each of which shows fewer people.
constexpr int healthBand = 20;

}  // namespace

Protesters::Protesters(std::shared_ptr<pelk::Layer> layer)
    : StreetObject(std::move(layer)),
      _health(quarlo::randomSource().whole(tables().protesters.minHealth, tables().protesters.maxHealth)) {
    loadConfig(ID, tables().protesters);
}

bool Protesters::damage(double amount) {
    _health = std::clamp(static_cast<int>(std::ceil(_health - amount)), 0, _health);
    protestersLog.info("protesters damaged by:", amount, "to hp:", _health);
    if (_health > 0) {
        showHealth();
        return false;
    }
    const auto self = getProtestersController().removeProtesters(*this);
    if (self) quarlo::events().fire(ProtestersDisbanded{self});
    return true;
}

void Protesters::showHealth() {
    char name[32];
    std::snprintf(name, sizeof name, "idle_health_%02d", _health / healthBand * healthBand);
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->switchAnimation(name, quarlo::Playing::inLoop);
    }
}

void Protesters::onTouch() { quarlo::events().fire(TouchedMapObject{shared_from_this()}); }

void Protesters::setMood(Mood mood) { setSkin(mood == Mood::peace ? "peace" : "protest"); }

pelk::Json Protesters::serialize() const {
    pelk::Json record = StreetObject::serialize();
    record["health"] = _health;
    return record;
}

void Protesters::deserialize(const quarlo::SavedRecord& record) {
    StreetObject::deserialize(record);
    int health = 0;
    // A damaged save: a group without people, or with more than parades could ever scatter.
    if (record.read("health", health))
        _health = std::clamp(health, 1, std::max(tables().protesters.maxHealth, 1));
    showHealth();
}

}  // namespace vandrel
