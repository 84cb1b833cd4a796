#pragma once

#include "vandrel/config/BookMission.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/ui/hud/HelperLady.h"

#include <cstddef>
#include <memory>
#include <vector>

namespace vandrel {

/// Leads the player to the places where a mission needs buildings that don't stand yet.
class MissingBuildings : public Updated {
public:
    /// Points at those places until the player has read why. Hides while another screen is open.
    void show(const BookMission& mission);
    void hide();

private:
    void update(double seconds) override;
    void lookAt(std::size_t place);

    std::shared_ptr<HelperLady> _helper = std::make_shared<HelperLady>();
    std::vector<std::shared_ptr<ArrowPointer>> _arrows;
};

}  // namespace vandrel
