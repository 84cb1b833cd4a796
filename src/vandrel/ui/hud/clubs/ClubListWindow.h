#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/hud/clubs/ClubListScrollAdapter.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <memory>
#include <string>

namespace vandrel {

/// A drawer with the player's clubs and those of the friends.
class ClubListWindow : public StripScreen, public quarlo::EventHandler {
public:
    /// Whether the server is asked once more which clubs the player is in.
    enum class Ask { yes, no };
    explicit ClubListWindow(Ask ask = Ask::yes);

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// Clubs have come or changed, or pictures of their owners.
    void handleEvent(const quarlo::Event& event) override;

protected:
    [[nodiscard]] std::string itemOfStrip() const override { return ChatWindowController::clubsButton; }

private:
    Ask _ask;
    std::shared_ptr<ClubListScrollAdapter> _clubs;
};

}  // namespace vandrel
