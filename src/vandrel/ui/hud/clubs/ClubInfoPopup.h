#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

namespace vandrel {

/// What a club is about. Here one joins and leaves it.
class ClubInfoPopup : public StripScreen, public quarlo::EventHandler {
public:
    explicit ClubInfoPopup(const Club& club);

    /// The player has joined or left a club.
    void handleEvent(const quarlo::Event& event) override;

protected:
    [[nodiscard]] ChatWindowController::Beside takesBeside() const override {
        return ChatWindowController::Beside::everything;
    }

private:
    void joinOrLeave();

    Club _club;
};

struct ClubPopupPlace {
    double scale;
    double height;  ///< of its middle above that of the screen, in units of popups
};
/// A popup about a club stands above the strip of friends, and is smaller where it has no room there.
[[nodiscard]] ClubPopupPlace placeClubPopup(ClubPopupPlace wanted);
/// The panel that all popups about one club share, with the club's texts.
[[nodiscard]] quarlo::UIDescription clubPanel(const Club& club, ClubPopupPlace place,
                                              quarlo::RigSettings settings);

}  // namespace vandrel
