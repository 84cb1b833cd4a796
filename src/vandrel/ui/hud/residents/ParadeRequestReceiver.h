#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/friends/Inbox.h"

namespace vandrel {

/// A friend would like to see a parade. The player may go there at once.
class ParadeRequestReceiver : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ParadeRequestReceiver";

    /// Hears of requests from now on, each of them once however often it is started.
    void start();
    void stop();

    void handleEvent(const quarlo::Event& event) override;
};

}  // namespace vandrel
