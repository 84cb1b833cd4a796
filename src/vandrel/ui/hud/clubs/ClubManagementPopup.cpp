#include "vandrel/ui/hud/clubs/ClubManagementPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/clubs/ClubBillboards.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/clubs/ClubBillboardPopup.h"
#include "vandrel/ui/hud/clubs/ClubFriendsPopup.h"
#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"
#include "vandrel/ui/hud/clubs/ClubNameDescriptionPopup.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/popups/Popup.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr ClubPopupPlace wantedPlace{.scale = 0.8, .height = 100};
ClubPopupPlace place() { return placeClubPopup(wantedPlace); }

/// It moves with the popup where that has too little room.
BillboardPreviewController::Place billboardPlace() {
    const ClubPopupPlace popup = place();
    const double scale = popup.scale / wantedPlace.scale;
    const auto moved = [&](pelk::Vec2 wanted) {
        return pelk::Vec2{wanted.x * scale, popup.height + (wanted.y - wantedPlace.height) * scale};
    };
    return {.words = moved({300, 130}),
            .restart = moved({400, 63}),
            .board = moved({280, 98}),
            .scale = 0.9 * scale};
}

UIDescription layout(const Club& club) {
    return clubPanel(
        club, place(),
        {.file = "ui/popups/popup_club_manage_club.json",
         .strings = {{"POPUP_TITLE", tr("FRIENDS_CLUBS_CLUB_MANAGEMENT_TITLE", "Club management")},
                     {"SUBTITLE_MANAGE_YOUR_CLUB", tr("FRIENDS_CLUBS_MANAGE_YOUR_CLUB", "Manage your club")},
                     {"BTN_invite", tr("FRIENDS_CLUBS_CLUB_INFO_INVITE", "Invite")},
                     {"BTN_edit", tr("FRIENDS_CLUBS_CLUB_INFO_EDIT", "Edit")},
                     {"BTN_billboard", tr("FRIENDS_CLUBS_CLUB_INFO_BILLBOARD", "Billboard")},
                     {"BTN_DESTROY", tr("FRIENDS_CLUBS_CLUB_INFO_DESTROY_CLUB", "Destroy club")}},
         .highlighting = {pressable("invite"), pressable("edit"), pressable("billboard"),
                          pressable("destroy")}});
}

/// A billboard without words shows the game's own.
BillboardStyle billboardOf(const Club& club) {
    BillboardStyle look = club.billboard.value_or(BillboardStyle());
    if (look.text.empty()) look.text = tr("DEFAULT_BILLBOARD_TEXT", "Vandrel").get();
    return look;
}

}  // namespace

ClubManagementPopup::ClubManagementPopup(const Club& club)
    : StripScreen({.name = "Club Management", .openSound = "", .closeSound = "", .children = {layout(club)}}),
      _club(club),
      _preview(view(), billboardPlace()) {
    _preview.createPreview();
    _preview.show();
    _preview.refreshPreview(billboardOf(club));
    onCancel = [] { openClubList(); };
    onTap("invite", [this] { invite(); });
    onTap("edit", [this] { editDescription(); });
    onTap("billboard", [this] { editBillboard(); });
    onTap("destroy", [this] { askToDestroy(); });
}

void ClubManagementPopup::leaveTo(ClubStep& step) {
    step.isPossible = [] { return !showNotConnectedPopup(); };
    step.onCancel = [&step, club = _club] {
        step.hide();
        Screen::open<ClubManagementPopup>(club);
    };
    friendsController().getChatWindowController().setStep(step.weak_from_this());
    hide();
}

void ClubManagementPopup::invite() {
    const auto step = Screen::open<ClubFriendsPopup>(_club.id);
    step->onNext = [clubId = _club.id, asked = step.get()] {
        std::vector<std::string> friendIds;
        for (const ClubFriendsPopup::Friend& one : asked->getSelectedFriends())
            friendIds.push_back(one.userId);
        clubBillboards().invite(clubId, friendIds);
    };
    leaveTo(*step);
}

void ClubManagementPopup::editDescription() {
    const auto step = Screen::open<ClubNameDescriptionPopup>(ClubStep::Of::ownClub);
    step->onNext = [clubId = _club.id, asked = step.get()] {
        gameClient().setClubData(clubId, asked->getDesc(), {});
        openClubList();
    };
    leaveTo(*step);
}

void ClubManagementPopup::editBillboard() {
    const auto step = Screen::open<ClubBillboardPopup>(ClubStep::Of::ownClub, billboardOf(_club));
    step->onNext = [club = _club, asked = step.get()]() mutable {
        const BillboardStyle& look = asked->getBillboard();
        gameClient().setClubData(club.id, {},
                                 GameClient::Billboard{look.text, look.styleIndex, look.fontIndex});
        club.billboard = look;
        Screen::open<ClubManagementPopup>(club);
    };
    leaveTo(*step);
}

void ClubManagementPopup::askToDestroy() {
    const auto keptAlive = shared_from_this();
    Popup::open({.title = tr("FRIENDS_CLUBS_CONFIRM_DESTRUCTION", "Confirm destruction"),
                 .text = tr("FRIENDS_CLUBS_DESTRUCTION_ARE_YOU_SURE",
                            "Are you sure you want to leave and destroy this club?"),
                 .buttons = {{.title = tr("FRIENDS_CLUBS_YES", "Yes"),
                              .skin = Popup::Style::red,
                              .onPress =
                                  [clubId = _club.id] {
                                      if (!showNotConnectedPopup()) clubs().leave(clubId);
                                      openClubList();
                                  }},
                             {.title = tr("FRIENDS_CLUBS_NO", "No"),
                              .onPress = [club = _club] { Screen::open<ClubManagementPopup>(club); }}}});
    hide();
}

}  // namespace vandrel
