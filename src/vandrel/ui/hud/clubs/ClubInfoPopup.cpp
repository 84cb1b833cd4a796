#include "vandrel/ui/hud/clubs/ClubInfoPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"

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

ClubPopupPlace placeClubPopup(ClubPopupPlace wanted) {
    constexpr double panelHeight = 850;  // with its ribbon
    const double unit = unpacker().multiplier(popupMethod);
    const double strip = unpacker().unpack("ui", stripHeight) / unit;
    const double screen = renderService().getWindowSize().height / unit;
    const double scale = std::min(wanted.scale, (screen - strip) / panelHeight);
    const double lowest = strip + (scale * panelHeight - screen) / 2;
    return {.scale = scale, .height = std::max(wanted.height, lowest)};
}

UIDescription clubPanel(const Club& club, ClubPopupPlace place, RigSettings settings) {
    settings.scale = place.scale;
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
            .offset = {0, place.height},
            .method = popupMethod,
            .rig = rig(std::move(settings))};
}

ClubInfoPopup::ClubInfoPopup(const Club& club)
    : StripScreen(
          {.name = "Club Info",
           .openSound = "",
           .closeSound = "",
           .children = {clubPanel(
               club, placeClubPopup({.scale = 1, .height = 0}),
               {.file = "ui/popups/popup_club_info.json",
                .strings = {{"POPUP_TITLE", tr("FRIENDS_CLUBS_CLUB_INFO_TITLE", "Club info")},
                            {"SUBTITLE_CLUB_INFORMATION", tr("FRIENDS_CLUBS_CLUB_INFO", "Club information")},
                            {"BTN_join", buttonFor(club)}},
                .highlighting = {pressable("join")}})}}),
      _club(club) {
    onCancel = [] { openClubList(); };
    onTap("join", [this] { joinOrLeave(); });
    events().addEventHandler(*this, {GameEvents::CLUB_IDS_RECEIVED});
}

void ClubInfoPopup::handleEvent(const Event& /*event*/) { panel().setString("BTN_join", buttonFor(_club)); }

void ClubInfoPopup::joinOrLeave() {
    const auto keptAlive = shared_from_this();
    if (showNotConnectedPopup()) return;
    hide();
    if (memberships().isInClub(_club.id)) return clubs().leave(_club.id);
    joinClub(_club.id);
}

}  // namespace vandrel
