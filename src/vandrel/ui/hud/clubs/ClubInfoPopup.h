#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

namespace vandrel {

/// What a club is about. Here one joins and leaves it.
class ClubInfoPopup : public StripScreen, public quarlo::EventHandler {
public:
    explicit ClubInfoPopup(const Club& club);

    /// The player has joined or left a club, or there is news of this one.
    void handleEvent(const quarlo::Event& event) override;

protected:
    [[nodiscard]] bool ignoresTapsBeside() const override { return true; }

private:
    void joinOrLeave();
    void askToLeave();

    Club _club;
};

/// Popups about one club stand in the middle of what the strip of friends leaves free, as large as fits
/// there.
struct ClubPopupPlace {
    double scale;
    double height;  ///< of their middle above that of the screen, in units of popups
};
[[nodiscard]] ClubPopupPlace clubPopupPlace();
/// The panel that all popups about one club share, with the club's texts.
[[nodiscard]] quarlo::UIDescription clubPanel(const Club& club, quarlo::RigSettings settings);
/// Brings what has changed since: the server was asked when the popup opened.
void refreshClub(quarlo::Rig& panel, Club& shown);

}  // namespace vandrel
