#include "vandrel/game/map/parade/playOnce.h"

#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/MapController.h"

#include <memory>

namespace vandrel {

void playOnce(const quarlo::DrawableDescription& look, pelk::Vec2 place, double priority) {
    const auto effect = std::make_shared<quarlo::GameObject>(getMapController().getMap().getObjectLayer());
    effect->loadConfig("effect", look);
    effect->getProp().setLoc(place);
    effect->setPriority(priority);
    const auto skeletons = effect->getRigSkeletons();
    if (skeletons.empty()) return effect->destroy();
    gameLoops().addParadeObject(effect);
    skeletons.front()->switchAnimation("idle", quarlo::Playing::once, [waiting = std::weak_ptr(effect)] {
        const auto ended = waiting.lock();
        if (!ended) return;
        gameLoops().removeParadeObject(*ended);
        ended->destroy();
    });
}

}  // namespace vandrel
