#include "vandrel/game/map/structures/MissionMark.h"

#include "vandrel/game/map/bubbles/ParadeMissionBubble.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/structures/Structure.h"

#include <utility>

namespace vandrel {

void MissionMark::markForMission(std::shared_ptr<ParadeMission> task) {
    const bool isMarkedAlready = std::exchange(_isMarked, true);
    _task = std::move(task);
    if (_bubble && isMarkedAlready) return;
    endSign();  // that of the last mission may still be celebrating
    _bubble =
        std::make_shared<ParadeMissionBubble>(_structure.getLayer(), _structure.shared_from_this(), _task);
    followPriority();
    _bubble->show();
}

void MissionMark::reachedByParade() {
    _isMarked = false;
    _task = nullptr;
    if (!_bubble) return;
    _bubble->switchAnimation("complete", pelk::Playing::once, [waiting = _structure.weak_from_this()] {
        // Meanwhile another mission may have marked it again.
        const auto structure = waiting.lock();
        if (structure && !structure->getMissionMark().isMarkedForParadeMission())
            structure->getMissionMark().unmarkForMission();
    });
}

void MissionMark::unmarkForMission() {
    _isMarked = false;
    _task = nullptr;
    endSign();
}

void MissionMark::setParadeMissionBubbleVisible(bool visible) {
    if (_bubble) _bubble->setVisible(visible);
}

void MissionMark::followPriority() {
    if (_bubble) _bubble->setPriority(_structure.getPriority() + InFront::sign);
}

void MissionMark::endSign() { endBubble(_bubble); }

}  // namespace vandrel
