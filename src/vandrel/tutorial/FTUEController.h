#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"
#include "vandrel/config/reading/Catalogue.h"

#include <string>

namespace vandrel {

/// Explains something the first time that it happens; the event's name is the id.
struct Explanation {
    std::string id;
    pelk::Json task;
    bool duringParade = false, notWhileGuesting = false;
    bool showsTown = false;  ///< comes by itself and leads the player there: not while something else is open
    std::string trigger;     ///< permanent one that the player must have
};

/// Explains a feature the first time that the player meets it: an explanation is named after the event that
/// starts it. Each is a little quest that pays nothing and never shows in the list.
class FTUEController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.FTUEController";

    /// Before the quests hear anything, so that a new explanation hears what has started it.
    FTUEController();

    void handleEvent(const quarlo::Event& event) override;

private:
    Catalogue<Explanation> _explanations;
};

}  // namespace vandrel
