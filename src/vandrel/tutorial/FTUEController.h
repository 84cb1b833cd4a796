#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"
#include "vandrel/config/reading/Catalogue.h"

#include <string>

namespace vandrel {

/// What is explained once; its id is the name of the event that starts it.
struct Explanation {
    std::string id;
    pelk::Json task;
    bool duringParade = false, notWhileGuesting = false;
    /// It is about something that stands in the town, and waits until the player sees that.
    bool aboutTown = false;
    std::string trigger;  ///< a permanent trigger that the player must have; empty asks for none
};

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

private:
    Catalogue<Explanation> _explanations;
};

}  // namespace vandrel
