#include "vandrel/ui/hud/clubs/ClubChatWindow.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/ClubChat.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/clubs/ClubListWindow.h"
#include "vandrel/ui/hud/clubs/FriendsClubChatAdapter.h"
#include "vandrel/ui/hud/clubs/clubScreens.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

RigSettings panelOf(const Club& club) {
    return {.file = "ui/friends/chat/club_chat_window.json",
            .strings = {{"FRIENDS_NAME", club.name},
                        {"MEMBER_COUNT", membersOf(club)},
                        {"GIFT", tr("FRIENDS_CLUBS_CHAT_INFO_BUTTON", "Info")}},
            .lineSpacing = {{"TYPE_HERE", -16}},
            .highlighting = {pressable("cancel"),
                             {.tappable = {"icon_gift"},
                              .highlight = {"icon_gift"},
                              .zoom = {"icon_gift"},
                              .sound = {"click"}}}};
}

}  // namespace

ClubChatWindow::ClubChatWindow(const Club& club)
    : ChatWindow(clubChat(), {.name = "Club Chat",
                              .panel = panelOf(club),
                              .messages = std::make_shared<FriendsClubChatAdapter>(),
                              .left = -730,
                              .top = 1236,
                              .width = 1070}),
      _clubId(club.id) {
    onCancel = [] {
        clubChat().close();
        Screen::open<ClubListWindow>(ClubListWindow::Ask::no);
    };
    onTap("icon_gift", [this] { openClub(_clubId); });
    events().addEventHandler(*this, {GameEvents::CLUB_IDS_RECEIVED});
}

/// Nobody talks in a club that has ended.
void ClubChatWindow::handleEvent(const Event& event) {
    if (event != GameEvents::CLUB_IDS_RECEIVED) return ChatWindow::handleEvent(event);
    if (isShowing() && !memberships().isInClub(_clubId)) cancel();
}

void ClubChatWindow::show(std::shared_ptr<pelk::Layer> layer) {
    StripScreen::show(std::move(layer));
    clubChat().joinGroupChat(_clubId);
}

}  // namespace vandrel
