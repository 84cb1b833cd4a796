#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/map/Cell.h"
#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

#include <functional>

namespace vandrel {

class StructureMap;

/// Over the chat square, which answers its taps.
class OpenChatBubble : public BubbleBase, public Touchable, public quarlo::EventHandler {
public:
    static constexpr const char* ID = "open_chat_bubble";
    static constexpr const char* ABANDONED_SKIN = "chat_square_x";
    static constexpr const char* OPENED_SKIN = "chat_square_hi";

    OpenChatBubble(StructureMap& map, quarlo::Cell cell, std::function<void()> onTap);

    void hide() override { destroy(); }
    void destroy() override;
    void onTouch() override { _onTap(); }
    [[nodiscard]] bool isTouchable() const override { return canBeSeen(); }
    void handleEvent(const quarlo::Event& event) override;

private:
    void showState();

    FunCircle _funCircle;
    std::function<void()> _onTap;
};

}  // namespace vandrel
