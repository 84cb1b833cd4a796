#pragma once

#include "vandrel/tutorial/FTUEController.h"

#include <optional>

namespace vandrel {

/// Leads a new player through the first hour, and explains later what comes up. Its steps stand in the
/// settings of quests' tasks; needs the quests and all screens, and has to go before them.
class Tutorial : public quarlo::EventHandler {
public:
    Tutorial();
    ~Tutorial() override;
    Tutorial(const Tutorial&) = delete;
    Tutorial& operator=(const Tutorial&) = delete;

    void handleEvent(const quarlo::Event& event) override;

private:
    std::optional<FTUEController> _explanations;  ///< for those who are led
};

}  // namespace vandrel
