#include "vandrel/game/map/bubbles/ParadeMissionBubble.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

/// Lifts this sign so far that its tip shows above those that stand on the same roof.
constexpr double heightOfOthers = 128;

}  // namespace

ParadeMissionBubble::ParadeMissionBubble(std::shared_ptr<pelk::Layer> layer,
                                         const std::shared_ptr<quarlo::GameObject>& structure,
                                         std::shared_ptr<ParadeMission> mission,
                                         std::function<bool()> hasOthers)
    : BubbleBase(std::move(layer), structure, ID, tables().overlays.paradeMissionBubble,
                 {.sinking = 300, .staysForParades = true}),
      _mission(std::move(mission)),
      _hasOthers(std::move(hasOthers)),
      _glow(mapController().getMap().getColoringLayer()) {
    // Houses in front of its own hide it.
    setPriorityOffset(-1);
    if (getLayers().empty()) return;
    constexpr pelk::Vec2 middleOfTheSign{0, 75};
    _glow.getProp().setTransformParent(&getLayers().front()->node());
    _glow.getProp().setLoc(middleOfTheSign);
}

void ParadeMissionBubble::update(double seconds) {
    // The tutorial's mission is seen from everywhere.
    motion().fades = hasTrigger(PermanentTriggers::FTUE_PARADE_MISSION_FINISHED);
    // Others hide while there is a parade.
    const bool isCrowded = _hasOthers() && !mapController().showsParade();
    setOffset({0, isCrowded ? heightOfOthers * getProp().getScl().y : 0});
    BubbleBase::update(seconds);
    _glow.setVisible(isVisible());
}

void ParadeMissionBubble::destroy() {
    _glow.destroy();
    BubbleBase::destroy();
}

void ParadeMissionBubble::onTouch() { quarlo::events().fire(TouchedBubble{shared_from_this()}); }

}  // namespace vandrel
