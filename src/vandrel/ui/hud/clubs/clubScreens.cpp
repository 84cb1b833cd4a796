#include "vandrel/ui/hud/clubs/clubScreens.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/clubs/clubMessages.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/ui/hud/buildings/BuildController.h"
#include "vandrel/ui/hud/clubs/ClubBillboardPopup.h"
#include "vandrel/ui/hud/clubs/ClubChatWindow.h"
#include "vandrel/ui/hud/clubs/ClubFriendsPopup.h"
#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"
#include "vandrel/ui/hud/clubs/ClubListWindow.h"
#include "vandrel/ui/hud/clubs/ClubManagementPopup.h"
#include "vandrel/ui/hud/clubs/ClubNameDescriptionPopup.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/friends/FriendsStrip.h"
#include "vandrel/ui/popups/Popup.h"

#include <functional>
#include <memory>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using Obstacle = ClubBillboards::Obstacle;

/// Tells the player if something stands in the way. Without an id: for a club that is still to be founded.
bool canPlaceBillboard(const std::string& clubId = {}) {
    const auto obstacle = clubBillboards().whyNotPlace(clubId);
    if (!obstacle) return true;
    if (*obstacle == Obstacle::offline && showNotConnected()) return false;
    const auto title = tr("FRIENDS_CLUBS_BILLBOARD_PLACE_BILLBOARD", "Billboard placement");
    if (*obstacle == Obstacle::visiting) {
        tellAboutClub(title,
                      tr("FRIENDS_CLUBS_GO_HOME", "The billboard belongs in your own city. Go home first."));
    } else if (*obstacle == Obstacle::member) {
        tellAboutClub(title, tr("FRIENDS_CLUBS_IS_MEMBER", "You are in this club already."));
    } else if (*obstacle == Obstacle::gone) {
        tellClubIsGone();
    } else {
        tellAboutClub(title, tr("FRIENDS_CLUBS_BUSY", "Finish first what you are doing in your city."));
    }
    return false;
}

struct PlacementTexts {
    LocalizedString task, reminder;
};

void placeBillboard(int style, const PlacementTexts& texts, std::function<void(Billboard&)> onPlaced) {
    structureSelector().deselect();
    friendsController().getStrip().close();
    BuildController& build = buildController();
    if (!build.startBuying(tables().map.billboard, {.skin = billboardSkin(style)})) return;
    build.setOnBuyCallback([onPlaced = std::move(onPlaced),
                            before = build.getOnBuyCallback()](const std::shared_ptr<Structure>& placed) {
        buildController().setOnBuyCallback(before);
        structureSelector().deselect();
        if (const auto billboard = std::dynamic_pointer_cast<Billboard>(placed)) onPlaced(*billboard);
    });
    build.setOnCancelCallback([reminder = texts.reminder] {
        structureSelector().deselect();
        tellAboutClub(tr("FRIENDS_CLUBS_BILLBOARD_REQUIREMENT_HEADER", "Billboard is necessary"), reminder);
    });
    // The board hangs high over its street.
    constexpr pelk::Vec2 middleOfBoard{0, 230};
    cameraController().setPosition(structureBuyer().getStructure()->getProp().getWorldLoc() + middleOfBoard);
    tellAboutClub(tr("FRIENDS_CLUBS_BILLBOARD_PLACE_BILLBOARD", "Billboard placement"), texts.task);
}

// The three steps to a new club

void askForFriends(const std::shared_ptr<NewClub>& club) {
    const auto step = Screen::open<ClubFriendsPopup>();
    step->isPossible = [] { return canPlaceBillboard(); };
    step->onNext = [club, asked = step.get()] {
        club->invited = asked->getSelectedFriends();
        placeBillboard(club->billboard.styleIndex,
                       {.task = tr("FRIENDS_CLUBS_MUST_PLACE_BILLBOARD",
                                   "You will now have to place a billboard to finish club creation."),
                        .reminder = tr("FRIENDS_CLUBS_BILLBOARD_REQUIREMENT",
                                       "You must place a billboard in order to finish club creation.")},
                       [club](Billboard& placed) { clubBillboards().found(*club, placed); });
    };
}

void askForBillboard(const std::shared_ptr<NewClub>& club) {
    const auto step = Screen::open<ClubBillboardPopup>(ClubStep::Of::newClub);
    step->onNext = [club, asked = step.get()] {
        club->billboard = asked->getBillboard();
        askForFriends(club);
    };
}

}  // namespace

void foundClub() {
    if (!canPlaceBillboard()) return;
    const auto step = Screen::open<ClubNameDescriptionPopup>(ClubStep::Of::newClub);
    step->onNext = [asked = step.get()] {
        const auto club = std::make_shared<NewClub>();
        club->name = asked->getName();
        club->description = asked->getDesc();
        askForBillboard(club);
    };
}

void joinClub(const std::string& clubId, int billboardStyle) {
    if (!canPlaceBillboard(clubId)) return;
    placeBillboard(billboardStyle,
                   {.task = tr("FRIENDS_CLUBS_MUST_PLACE_BILLBOARD_TO_JOIN",
                               "You will now have to place a billboard to join the club."),
                    .reminder = tr("FRIENDS_CLUBS_BILLBOARD_REQUIREMENT_TO_JOIN",
                                   "You must place a billboard in order to join the club.")},
                   [clubId, billboardStyle](Billboard& placed) {
                       placed.setBillboardStyle({.styleIndex = billboardStyle});
                       clubBillboards().join(clubId, placed);
                   });
}

std::shared_ptr<Screen> showInvitation(const ClubInvitation& invitation, const std::string& friendName) {
    return Popup::open(
        {.title = tr("CLUB_INVITATION", "Club invitation"),
         .text = format(tr("FRIENDS_CLUB_INVITATION_POPUP_TEXT",
                           "${name} has invited you to '${club_name}', would you like to join?"),
                        {{"name", friendName}, {"club_name", invitation.clubName}}),
         .buttons = {{.title = tr("CLUB_INVITATION_JOIN", "Join"),
                      .onPress = [invitation] { joinClub(invitation.clubId, invitation.billboardStyle); }},
                     {.title = tr("CLUB_INVITATION_CANCEL", "Cancel"), .skin = Popup::Style::red}}});
}

void openClubList() { Screen::open<ClubListWindow>(); }

void openClub(const std::string& clubId) {
    const Club* club = clubs().getClub(clubId);
    if (!club) return;
    if (club->ownerId == credentials().getUserId()) {
        Screen::open<ClubManagementPopup>(*club);
    } else {
        Screen::open<ClubInfoPopup>(*club);
    }
}

void openClubChat(const std::string& clubId) {
    const Club* club = clubs().getClub(clubId);
    if (club && memberships().isInClub(clubId)) Screen::open<ClubChatWindow>(*club);
}

}  // namespace vandrel
