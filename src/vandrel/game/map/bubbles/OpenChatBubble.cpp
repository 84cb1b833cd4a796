#include "vandrel/game/map/bubbles/OpenChatBubble.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {

OpenChatBubble::OpenChatBubble(StructureMap& map, quarlo::Cell cell, std::function<void()> onTap)
    : BubbleBase(map.getObjectLayer(), nullptr, ID, tables().overlays.chatBubble,
                 {.sinking = 300, .fades = false}),
      _funCircle(map.getColoringLayer()),
      _onTap(std::move(onTap)) {
    constexpr double priority = 1000000;
    constexpr double funCircleScale = 2.5;

    setGround(map.getGeometry().getWorldPosFromCell(cell));
    getProp().setParent(&map.getOrigin());
    setPriority(priority);
    _funCircle.setScale(funCircleScale);
    _funCircle.getProp().setParent(&getProp());
    showState();
    quarlo::events().addEventHandler(*this, {UpdatedPermanentTrigger::name});
}

void OpenChatBubble::destroy() {
    _funCircle.destroy();
    BubbleBase::destroy();
}

void OpenChatBubble::handleEvent(const quarlo::Event& /*event*/) {
    // A friend's square shows what it was when the player came.
    if (!isGuesting()) showState();
}

void OpenChatBubble::showState() {
    if (isDestroyed()) return;
    const bool isOpen = hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED);
    setSkin(isOpen ? OPENED_SKIN : ABANDONED_SKIN);
    _funCircle.setVisible(hasTrigger(PermanentTriggers::HIGHLIGHT_CHAT_SQUARE));
}

}  // namespace vandrel
