#include "vandrel/game/player/Crew.h"

#include "pelk/base/guard.h"
#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/tables.h"

#include <algorithm>

namespace vandrel {

Crew::Crew()
    : _builders{static_cast<int>(tables().player.maxBuilders),
                static_cast<int>(tables().player.maxBuilders)} {}

void Crew::reserveBuilder() {
    if (!pelk::expect(canUseBuilders(), "no builder is free")) return;
    --_builders.free;
    // What needs no time to build gives its builder back at once.
    pelk::performAfterDelay(0, [] {
        if (!crew().canUseBuilders()) quarlo::events().fire(EVENTS::NoBuilders);
    });
    gameLoops().refreshUI();
}

void Crew::releaseBuilder() {
    if (!pelk::expect(_builders.free < _builders.total, "every builder is free already")) return;
    ++_builders.free;
    gameLoops().refreshUI();
}

void Crew::increaseBuilderCap() {
    ++_builders.total;
    ++_builders.free;
    gameLoops().refreshUI();
}

void Crew::repair(int most) {
    // Without a builder nobody gets any further.
    _builders.total = std::clamp(_builders.total, 1, most);
    _builders.free = std::clamp(_builders.free, 0, _builders.total);
}

void Crew::setBusyBuilders(int busy) { _builders.free = std::max(_builders.total - busy, 0); }

}  // namespace vandrel
