#include "vandrel/game/map/bubbles/ParadeMissionBubble.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {

ParadeMissionBubble::ParadeMissionBubble(std::shared_ptr<pelk::Layer> layer,
                                         const std::shared_ptr<quarlo::GameObject>& structure,
                                         std::shared_ptr<ParadeMission> mission)
    : BubbleBase(std::move(layer), structure, ID, tables().overlays.paradeMissionBubble,
                 {.sinking = 300, .staysForParades = true}),
      _mission(std::move(mission)) {
    // Houses in front of its own hide it.
    setPriorityOffset(-1);
}

void ParadeMissionBubble::update(double seconds) {
    // The tutorial's mission is seen from everywhere.
    motion().fades = hasTrigger(PermanentTriggers::FTUE_PARADE_MISSION_FINISHED);
    BubbleBase::update(seconds);
}

void ParadeMissionBubble::onTouch() { quarlo::events().fire(TouchedBubble{shared_from_this()}); }

}  // namespace vandrel
