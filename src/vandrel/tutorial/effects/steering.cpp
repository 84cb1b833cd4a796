#include "vandrel/tutorial/effects/steering.h"

#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/ui/hud/parade/ParadeController.h"

#include <memory>
#include <utility>

namespace vandrel {
namespace {

class SwipeEffect : public StepEffect {
public:
    explicit SwipeEffect(std::shared_ptr<FingerSwipe> finger) : _finger(std::move(finger)) {}
    ~SwipeEffect() override { _finger->destroy(); }
    SwipeEffect(const SwipeEffect&) = delete;
    SwipeEffect& operator=(const SwipeEffect&) = delete;

private:
    std::shared_ptr<FingerSwipe> _finger;
};

class ParadeHold : public StepEffect {
public:
    explicit ParadeHold(const ParadeHoldSettings& settings) : _settings(settings) {
        Flotilla* flotilla = parade().flotilla();
        if (settings.pauses && flotilla) flotilla->pause();
        if (settings.locksSteering) _steering = getParadeController().getSnakeController().hold();
    }
    ~ParadeHold() override {
        Flotilla* flotilla = parade().flotilla();
        if (_settings.pauses && flotilla) flotilla->resume();
    }
    ParadeHold(const ParadeHold&) = delete;
    ParadeHold& operator=(const ParadeHold&) = delete;

    /// After a restart the start designer is there later than the step.
    void follow() override {
        const auto designer =
            _settings.locksSteering ? getParadeController().getParadeStartDesigner() : nullptr;
        if (!designer || designer == _heldDesigner.lock()) return;
        _start = designer->hold();
        _heldDesigner = designer;
    }

private:
    ParadeHoldSettings _settings;
    std::weak_ptr<ParadeStartDesigner> _heldDesigner;
    quarlo::Hold _steering, _start;
};

const KeyRecord* findKindOf(const KeyOnStreet& key) {
    const auto& kinds = tables().keys;
    if (key.category != "key") return nullptr;
    return key.kind.empty() && kinds.size() > 0 ? &*kinds.begin() : kinds.find(key.kind);
}

}  // namespace

static void readFields(TableRow& row, SwipePath& path) {
    row.require({{"cells", path.cells}, {"swipe_direction", path.direction}});
    if (path.cells.empty()) row.refuse("cells", "lead nowhere");
}

static void readFields(TableRow& row, KeyOnStreet& key) {
    row.require({{"category", key.category}, {"pos", key.cell}});
    row.read("name", key.kind);
}

void readFields(TableRow& row, SwipeSettings& settings) {
    row.read({{"road_path", settings.roadPath},
              {"finger_path", settings.fingerPath},
              {"swipe_direction", settings.direction},
              {"additional_elements", settings.keys}});
}

void readFields(TableRow& row, ParadeHoldSettings& settings) {
    row.read({{"pause_parade", settings.pauses}, {"lock_parade_direction", settings.locksSteering}});
}

StepEffectPointer showSwipe(const SwipeSettings& settings) {
    if (settings.roadPath.empty()) return nullptr;
    for (const KeyOnStreet& key : settings.keys) {
        if (const KeyRecord* record = findKindOf(key))
            getKeyController().addKey(getKeyController().createKey(*record), key.cell);
    }
    Flotilla* flotilla = parade().flotilla();
    if (flotilla && settings.direction) flotilla->setNextForcedDirection(*settings.direction);
    return std::make_unique<SwipeEffect>(
        FingerSwipe::show(settings.fingerPath.empty() ? settings.roadPath : settings.fingerPath));
}

StepEffectPointer holdParade(const ParadeHoldSettings& settings) {
    return settings.pauses || settings.locksSteering ? std::make_unique<ParadeHold>(settings) : nullptr;
}

}  // namespace vandrel
