#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/base/Screen.h"

#include <memory>
#include <string>

namespace vandrel {

/// The settings: music and sound, social networks, what the game is made of and what it knows of its player.
class PauseController : public Screen, public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.pause.PauseController";

    struct EVENTS {
        static constexpr const char* OpenedMenu = "openedSettingsMenu";
        static constexpr const char* ClosedMenu = "closedSettingsMenu";
    };

    PauseController();
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// What was set is saved then.
    void hide() override;
    /// Hears that the player has logged in or out of a network, or leaves the city.
    void handleEvent(const quarlo::Event& event) override;

private:
    void bindButtons();
    void bindSwitches();
};

}  // namespace vandrel
