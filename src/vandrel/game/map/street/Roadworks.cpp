#include "vandrel/game/map/street/Roadworks.h"

#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/durations.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/bubbles/TimerBubble.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/street/StreetObject.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {

Roadworks::~Roadworks() = default;

Roadworks::Roadworks(std::shared_ptr<pelk::Layer> layer) : StreetObject(std::move(layer)) {
    const RoadworksSettings& settings = tables().roadworks;
    loadConfig(ID, settings.rig);
    if (settings.animations.empty()) return;
    const std::string& animation = quarlo::randomSource().pickRandom(settings.animations);
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->switchAnimation(animation, quarlo::Playing::inLoop);
    }
}

double Roadworks::getProgress() const {
    const double span = _removalTime - _appearTime;
    return span > 0 ? std::clamp((gameClock().getTime() - _appearTime) / span, 0.0, 1.0) : 1;
}

double Roadworks::getSpeedUpPrice() const {
    const RoadworksSettings& settings = tables().roadworks;
    const double whole = settings.removalCost + settings.removalCostPlayerLevelMultiplier * playerLevel();
    return std::floor(whole * (1 - getProgress()) / 5 + 0.5) * 5;
}

void Roadworks::onTouch() { quarlo::events().fire(TouchedMapObject{shared_from_this()}); }

void Roadworks::onMapAdd() {
    StreetObject::onMapAdd();
    _bubble = std::make_shared<RoadworksTimerBubble>(getLayer(), *this);
    _bubble->setPriority(getPriority() + InFront::timeLeft);
    _bubble->show();
    showTime();
}

void Roadworks::showTime() {
    _bubble->setTime(quarlo::shortTime(_removalTime - gameClock().getTime()));
    _bubble->setProgress(getProgress());
}

void Roadworks::update(double seconds) {
    StreetObject::update(seconds);
    if (_bubble) showTime();
}

void Roadworks::setPriority(double priority) {
    StreetObject::setPriority(priority);
    if (_bubble) _bubble->setPriority(getPriority() + InFront::timeLeft);
}

void Roadworks::destroy() {
    endBubble(_bubble);
    StreetObject::destroy();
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
