#include "vandrel/ui/hud/clubs/ClubListScrollAdapter.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <optional>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr const char* header = "header";

constexpr double CLUB_HEADER_HEIGHT = 140, CLUB_ICON_HEIGHT = 140;

double heightOf(const std::string& kind) { return kind == header ? CLUB_HEADER_HEIGHT : CLUB_ICON_HEIGHT; }

void showFace(Rig& row, const std::string& picture) {
    row.setAttachment("mood_image_temp_rounded", "ui/main_screen/user/avatar_icon", maskedFaceIfAny(picture));
}

/// What others see of somebody; nothing while it is being fetched.
std::optional<Profile> findProfile(const std::string& userId) {
    const FriendRecord* record = clubs().getMember(userId);
    return record ? std::optional(profileOf(*record)) : std::nullopt;
}

std::string pictureOf(const std::string& userId) {
    if (userId == credentials().getUserId()) return clubs().getOwnAvatar();
    const std::optional<Profile> profile = findProfile(userId);
    return profile ? profile->picture : "";
}

/// As the network knows the friend.
LocalizedString friendsName(const std::string& userId) {
    const FriendRecord* record = clubs().getMember(userId);
    const SocialInfo* facebook = record ? findFacebook(record->socialInfo) : nullptr;
    return facebook && facebook->uname ? LocalizedString(*facebook->uname)
                                       : tr("CLUB_ANONYMOUS", "Anonymous");
}

LocalizedString ownerOf(const Club& club) {
    if (club.ownerId == credentials().getUserId()) return tr("FRIENDS_CLUB_OWNER_YOU", "Owner: you!");
    const std::optional<Profile> owner = findProfile(club.ownerId);
    if (!owner) return tr("FRIENDS_CLUBS_OWNER_NAME_FETCHING", "Owner: fetching...");
    return format(tr("FRIENDS_CLUBS_OWNER_NAME", "Owner: ${name}"), {{"name", owner->name}});
}

LocalizedString buttonOf(const Club& club) {
    if (!memberships().isInClub(club.id)) return tr("FRIENDS_CLUBS_JOIN", "Join");
    return club.ownerId == credentials().getUserId() ? tr("FRIENDS_CLUBS_MANAGE", "Manage")
                                                     : tr("FRIENDS_CLUBS_INFO", "Info");
}

}  // namespace

std::vector<ClubListScrollAdapter::Row> ClubListScrollAdapter::findRows() {
    std::vector<Row> rows = {{.userId = credentials().getUserId(), .clubId = ""}};
    for (const auto& [clubId, membership] : memberships().getClubs()) {
        if (clubs().getClubData(clubId)) rows.push_back({.userId = rows.front().userId, .clubId = clubId});
    }
    const std::string& everybodys = gameController().getDefaultClub()->getId();
    for (const auto& [userId, clubIds] : clubs().getFriendsClubs()) {
        const std::size_t before = rows.size();
        for (const std::string& clubId : clubIds) {
            if (clubId == everybodys || !clubs().getClubData(clubId)) continue;
            if (rows.size() == before) rows.push_back({.userId = userId, .clubId = ""});
            rows.push_back({.userId = userId, .clubId = clubId});
        }
    }
    return rows;
}

void ClubListScrollAdapter::refresh() {
    const std::vector<Row> before = std::exchange(_rows, findRows());
    _rows == before ? refreshElements() : reportChange();
}

void ClubListScrollAdapter::updateAvatars() {
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        const auto element = findElement(i);
        if (!element) continue;
        Rig& row = static_cast<Rig&>(*element);
        const Club* club = clubs().getClubData(_rows[i].clubId);
        if (!club) {
            fillHeader(row, _rows[i].userId);
            continue;
        }
        showFace(row, pictureOf(club->ownerId));
        const std::optional<Profile> owner = findProfile(club->ownerId);
        if (owner && club->ownerId != credentials().getUserId())
            row.setString("OWNER_NAME", format(tr("FRIENDS_CLUB_OWNER", "Owner: ${ownername}"),
                                               {{"ownername", owner->name}}));
    }
}

double ClubListScrollAdapter::getElementLength(std::size_t index) const {
    return unpacker().unpack(chatMethod, heightOf(getElementKind(index)));
}

std::string ClubListScrollAdapter::getElementKind(std::size_t index) const {
    return _rows[index].clubId.empty() ? header : "club";
}

std::shared_ptr<UIElement> ClubListScrollAdapter::createElement(const std::string& kind) {
    const bool isHeader = kind == header;
    const auto row = UIFactory().createUI<Rig>(
        {.size = unpacker().unpack(chatMethod, pelk::Size{0, heightOf(kind)}),
         .offset = {0, isHeader ? 70.0 : 119.0},
         .method = chatMethod,
         .rig = rig({.file = isHeader ? "ui/friends/chat/club_list_friend_header.json"
                                      : "ui/friends/chat/club_list_item_club.json",
                     .skin = "default",
                     .animations = {{"idle", "animation"}},
                     .textboxscale = isHeader ? std::map<std::string, pelk::Vec2>{{"USERNAME", {2, 1}}}
                                              : std::map<std::string, pelk::Vec2>{{"OWNER_NAME", {2, 1}},
                                                                                  {"MEMBER_COUNT", {2, 1}}},
                     .highlighting = isHeader ? std::vector<RigHighlight>()
                                              : std::vector<RigHighlight>{{.tappable = {"btn_green_180px"},
                                                                           .highlight = {"btn_green_180px"},
                                                                           .zoom = {"btn_green_180px"},
                                                                           .sound = {"click"}}}})});
    return row;
}

void ClubListScrollAdapter::fillElement(UIElement& element, std::size_t index) {
    Rig& row = static_cast<Rig&>(element);
    const Row shown = _rows[index];
    shown.clubId.empty() ? fillHeader(row, shown.userId) : fillClub(row, shown.clubId);
}

void ClubListScrollAdapter::fillHeader(Rig& header, const std::string& userId) {
    showFace(header, pictureOf(userId));
    const std::size_t count = memberships().getClubs().size();
    if (userId != credentials().getUserId()) {
        header.setString("USERNAME", friendsName(userId));
    } else if (count > 0) {
        header.setString("USERNAME", format(tr("CLUB_COUNT_WITHIN", "My clubs: ${count}"),
                                            {{"count", static_cast<double>(count)}}));
    } else {
        header.setString("USERNAME", tr("CLUB_NOT_IN_ANY", "You're not in any clubs!"));
    }
}

void ClubListScrollAdapter::fillClub(Rig& row, const std::string& clubId) {
    const Club* club = clubs().getClubData(clubId);
    if (!club) return;
    row.setString("CLUBS_NAME", club->name);
    row.setString("OWNER_NAME", ownerOf(*club));
    row.setString("MEMBER_COUNT", membersOf(*club));
    row.setString("BTN_GREEN_180", buttonOf(*club));
    showFace(row, pictureOf(club->ownerId));
    row.onTap("user_mood_bg", [clubId] { openClubChat(clubId); });
    row.onTap("btn_green_180px", [clubId] { openClub(clubId); });
}

}  // namespace vandrel
