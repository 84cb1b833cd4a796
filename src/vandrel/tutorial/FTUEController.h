#pragma once

#include "quarlo/events/Events.h"

#include <string>

namespace vandrel {

/// Explains a feature the first time that the player meets it. Each explanation runs as a little quest that
/// pays nothing and never shows in the list.
class FTUEController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.FTUEController";

    /// To be made before the quests start to listen: a new explanation then hears the event that has started
    /// it.
    FTUEController();

    void handleEvent(const quarlo::Event& event) override;
    /// It will never come again.
    void markAsCompleted(const std::string& id);
};

}  // namespace vandrel
