#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <string>

namespace vandrel {

/// The settings: music and sound, social networks, what the game is made of and what it knows of its player.
class PauseController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.pause.PauseController";
    struct EVENTS {
        static constexpr const char* OpenedMenu = "openedSettingsMenu";
        static constexpr const char* ClosedMenu = "closedSettingsMenu";
    };

    void show();
    /// What was set is saved then.
    void hide();
    /// Somebody has logged in or out, or the city is left.
    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;

private:
    void bindButtons(quarlo::Rig& panel);
    void bindSwitches();

    std::shared_ptr<quarlo::UIElement> _view;  // made anew at each opening
};

}  // namespace vandrel
