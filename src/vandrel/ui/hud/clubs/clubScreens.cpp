#include "vandrel/ui/hud/clubs/clubScreens.h"

#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/clubs/clubMessages.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/ui/hud/clubs/ClubChatWindow.h"
#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"
#include "vandrel/ui/hud/clubs/ClubListWindow.h"
#include "vandrel/ui/hud/clubs/ClubManagementPopup.h"
#include "vandrel/ui/hud/clubs/billboardPlacement.h"

namespace vandrel {

void joinClub(const std::string& clubId) {
    const Club* club = clubs().getClubData(clubId);
    if (!club) return tellClubIsGone();
    if (!canPlaceBillboard(clubId)) return;
    placeBillboard(club->billboard.value_or(BillboardStyle()).styleIndex, PlacementMessages::toJoin(),
                   [clubId](Billboard& placed) { clubBillboards().join(clubId, placed); });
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
