#include "vandrel/game/player/SectionItem.h"

#include "quarlo/device/Host.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {

SectionItem::SectionItem() : _creationTime(gameClock().getTime()) {}

void SectionItem::loadConfig(const std::string& floatId) {
    _id = floatId;
    const FloatRecord* record = tables().floats.find(floatId);
    if (!record) return;
    _count = record->itemCount;
    _price = record->price;
}

bool SectionItem::use() {
    if (!hasUsages()) return false;
    if (_count) --*_count;
    return true;
}

bool SectionItem::isConstructing() const { return getConstructionTimer() > 0 && _id != mayor; }

double SectionItem::getConstructionTimerProgress() const {
    if (_constructionTimerStart <= 0) return 1;
    return (_constructionTimerStart - getConstructionTimer()) / _constructionTimerStart;
}

void SectionItem::startConstructionTimer(double seconds) {
    if (quarlo::host().unlocked) seconds = 1;
    _constructionTimer = _constructionTimerStart = seconds;
    if (seconds <= 0) completeConstruction();
}

void SectionItem::completeConstruction() {
    _constructionTimer.reset();
    if (_onFinish) _onFinish();
    if (const auto item = weak_from_this().lock()) quarlo::events().fire(FloatBuilt{item});
}

void SectionItem::update(double seconds) {
    if (!isConstructing()) return;
    *_constructionTimer -= seconds;
    if (*_constructionTimer <= 0) {
        completeConstruction();
    } else if (_onUpdate) {
        _onUpdate();
    }
}

pelk::Json SectionItem::serialize() const {
    pelk::Json record = {{"id", _id},
                         {"price", _price},
                         {"constructionTimerStart", _constructionTimerStart},
                         {"creationTime", _creationTime}};
    if (_count) record["count"] = *_count;
    if (_constructionTimer) record["constructionTimer"] = *_constructionTimer;
    return record;
}

void SectionItem::deserialize(const quarlo::SavedRecord& record) {
    _constructionTimer.reset();
    record.read("id", _id);
    record.read("count", _count);
    record.read("price", _price);
    record.read("constructionTimer", _constructionTimer);
    record.read("constructionTimerStart", _constructionTimerStart);
    record.read("creationTime", _creationTime);
}

}  // namespace vandrel
