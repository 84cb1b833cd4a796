#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/ui/hud/HelperLady.h"

#include <memory>
#include <vector>

namespace vandrel {

class Structure;

/// Leads the player to the places where a mission needs buildings that don't stand yet.
class MissingBuildings : public quarlo::EventHandler {
public:
    /// Points at those places until the player has read why. Meanwhile the camera may go anywhere.
    void showRequiredBuildingsPositionsOnMap(const BookMission& mission);
    void hide();

private:
    /// Another city comes.
    void handleEvent(const quarlo::Event& /*event*/) override { hide(); }
    void pointAt(const std::vector<std::shared_ptr<Structure>>& missing);
    void followWork();

    BookMission _mission;
    quarlo::GameLoop _following;
    std::shared_ptr<HelperLady> _helper = std::make_shared<HelperLady>();
    std::vector<std::shared_ptr<ArrowPointer>> _arrows;
};

}  // namespace vandrel
