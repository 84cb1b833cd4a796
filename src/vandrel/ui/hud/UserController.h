#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/events/Events.h"
#include "quarlo/touches/Touch.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <memory>
#include <string>

namespace vandrel {

/// The player's badge: picture and mood. A tap opens the moods.
class UserController : public quarlo::EventHandler, public Updated {
public:
    UserController(const std::shared_ptr<pelk::Layer>& layer, const HudNeighbours& neighbours);

    void show();
    void hide();
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) { return _badge->handleTouch(touch); }

    /// The open one, or one that is ready to be shown.
    [[nodiscard]] std::shared_ptr<MoodPopup> getMoodPopup() const { return _neighbours.getMoodPopup(); }

    void update(double seconds) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    void refreshLook();

    const HudNeighbours& _neighbours;
    std::shared_ptr<quarlo::Rig> _badge;
    std::string _mood;
};

}  // namespace vandrel
