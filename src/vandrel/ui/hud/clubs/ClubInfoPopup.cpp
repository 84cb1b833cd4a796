#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"
#include "vandrel/ui/popups/Popup.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

namespace {

LocalizedString buttonFor(const Club& club) {
    return memberships().isInClub(club.id) ? tr("FRIENDS_CLUBS_CLUB_INFO_LEAVE", "Leave")
                                           : tr("FRIENDS_CLUBS_CLUB_INFO_JOIN", "Join");
}

LocalizedString memberCountOf(const Club& club) {
    return format(tr("FRIENDS_CLUBS_CLUB_INFO_MEMBER_COUNT", "Member count: ${count}"),
                  {{"count", static_cast<double>(club.members)}});
}

}  // namespace

void refreshClub(Rig& panel, Club& shown) {
    const Club* club = clubs().getClub(shown.id);
    if (!club) return;
    shown = *club;
    panel.setString("DESCRIPTION_LINE_1", club->description);
    panel.setString("MEMBER_COUNT", memberCountOf(*club));
}

ClubPopupPlace clubPopupPlace() {
    constexpr double largest = 0.8, panelHeight = 850;  // with its ribbon
    const double unit = unpacker().multiplier(popupMethod);
    const double strip = unpacker().unpack("ui", stripHeight) / unit;
    const double screen = renderService().getWindowSize().height / unit;
    return {.scale = std::min(largest, (screen - strip) / panelHeight), .height = strip / 2};
}

UIDescription clubPanel(const Club& club, RigSettings settings) {
    const auto [scale, height] = clubPopupPlace();
    settings.scale = scale;
    settings.animations = {{"idle", "idle"}};
    settings.strings.merge(std::map<std::string, LocalizedString>{
        {"CLUB_TITLE", club.name},
        {"DESCRIPTION_LINE_1", club.description},
        {"MEMBER_COUNT", memberCountOf(club)},
        {"BOTTOM_TIP",
         tr("FRIENDS_CLUBS_CLUB_INFO_BOTTOM_TIP", "Please note: you can join and leave any time.")}});
    settings.highlighting.push_back(pressable("cancel"));
    return {.id = "club_popup",
            .position = {center, center},
            .depth = stripWindowDepth,
            .offset = {0, height},
            .method = popupMethod,
            .rig = rig(std::move(settings))};
}

ClubInfoPopup::ClubInfoPopup(const Club& club)
    : StripScreen({.name = "Club Info",
                   .children = {clubPanel(
                       club, {.file = "ui/popups/popup_club_info.json",
                              .strings = {{"POPUP_TITLE", tr("FRIENDS_CLUBS_CLUB_INFO_TITLE", "Club info")},
                                          {"SUBTITLE_CLUB_INFORMATION",
                                           tr("FRIENDS_CLUBS_CLUB_INFO", "Club information")},
                                          {"BTN_join", buttonFor(club)}},
                              .highlighting = {pressable("join")}})}}),
      _club(club) {
    onCancel = [] { openClubList(); };
    onTap("join", [this] { joinOrLeave(); });
    events().addEventHandler(*this, {GameEvents::CLUB_IDS_RECEIVED, GameEvents::CLUB_DATA_RECEIVED});
    clubs().request({club.id});
}

void ClubInfoPopup::handleEvent(const Event& /*event*/) {
    if (clubs().isGone(_club.id)) return hide();
    panel().setString("BTN_join", buttonFor(_club));
    refreshClub(panel(), _club);
}

void ClubInfoPopup::joinOrLeave() {
    const auto keptAlive = shared_from_this();
    if (showNotConnected()) return;
    if (memberships().isInClub(_club.id)) return askToLeave();
    hide();
    joinClub(_club.id, _club.billboard.value_or(BillboardStyle()).styleIndex);
}

void ClubInfoPopup::askToLeave() {
    Popup::open({.title = tr("FRIENDS_CLUBS_CONFIRM_LEAVING", "Leave the club?"),
                 .text = format(tr("FRIENDS_CLUBS_LEAVING_ARE_YOU_SURE",
                                   "Are you sure you want to leave '${club_name}'? Its billboard goes, too."),
                                {{"club_name", _club.name}}),
                 .buttons = {{.title = tr("FRIENDS_CLUBS_YES", "Yes"),
                              .skin = Popup::Style::red,
                              .onPress =
                                  [waiting = weak_from_this(), clubId = _club.id] {
                                      if (showNotConnected()) return;
                                      clubs().leave(clubId);
                                      if (const auto info = waiting.lock()) info->hide();
                                  }},
                             {.title = tr("FRIENDS_CLUBS_NO", "No")}}});
}

}  // namespace vandrel
