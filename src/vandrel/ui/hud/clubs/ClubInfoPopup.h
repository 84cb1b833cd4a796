#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

namespace vandrel {

/// What a club is about. Here one joins and leaves it.
class ClubInfoPopup : public StripScreen, public quarlo::EventHandler {
public:
    explicit ClubInfoPopup(const Club& club);

    /// The player's clubs have changed.
    void handleEvent(const quarlo::Event& event) override;

private:
    void joinOrLeave();

    Club _club;
};

/// The texts that all popups about one club share.
[[nodiscard]] quarlo::UIDescription clubPanel(const Club& club, quarlo::RigSettings settings);

}  // namespace vandrel
