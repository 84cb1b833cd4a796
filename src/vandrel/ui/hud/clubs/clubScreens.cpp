#include "vandrel/ui/hud/clubs/clubScreens.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/ui/hud/clubs/ClubChatWindow.h"
#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"
#include "vandrel/ui/hud/clubs/ClubListWindow.h"
#include "vandrel/ui/hud/clubs/ClubManagementPopup.h"
#include "vandrel/ui/hud/clubs/billboardPlacement.h"
#include "vandrel/ui/popups/Popup.h"

namespace vandrel {

using namespace quarlo;

void beginBillboardPlacement(const std::string& clubId, int billboardStyle) {
    if (!canPlaceBillboard(clubId)) return;
    placeBillboard(billboardStyle, PlacementMessages::toJoin(),
                   [clubId](Billboard& placed) { clubBillboards().join(clubId, placed); });
}

void showInvitation(const ClubInvitation& invitation) {
    const LocalizedString inviter = invitation.inviterName && !invitation.inviterName->empty()
                                        ? LocalizedString(*invitation.inviterName)
                                        : tr("ANONYMOUS", "Anonymous");
    const LocalizedString INVITE_POPUP_TEXT =
        tr("FRIENDS_CLUB_INVITATION_POPUP_TEXT",
           "${name} has invited you to '${club_name}', would you like to join?");
    Popup::open(
        {.title = tr("CLUB_INVITATION", "Club invitation"),
         .text = format(INVITE_POPUP_TEXT, {{"name", inviter.get()}, {"club_name", invitation.clubName}}),
         .buttons = {
             {.title = tr("CLUB_INVITATION_JOIN", "Join"),
              .onPress =
                  [invitation] { beginBillboardPlacement(invitation.clubId, invitation.billboardStyle); }},
             {.title = tr("CLUB_INVITATION_CANCEL", "Cancel"), .skin = Popup::Style::red}}});
}

void openClubList() { Screen::open<ClubListWindow>(); }

void openClub(const std::string& clubId) {
    const Club* club = clubs().getClubData(clubId);
    if (!club) return;
    if (club->ownerId == credentials().getUserId()) {
        Screen::open<ClubManagementPopup>(*club);
    } else {
        Screen::open<ClubInfoPopup>(*club);
    }
}

void openClubChat(const std::string& clubId) {
    const Club* club = clubs().getClubData(clubId);
    if (club && memberships().isInClub(clubId)) Screen::open<ClubChatWindow>(*club);
}

}  // namespace vandrel
