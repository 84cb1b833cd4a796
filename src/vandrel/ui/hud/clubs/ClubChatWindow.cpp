#include "vandrel/ui/hud/clubs/ClubChatWindow.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/ClubChat.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/ui/base/pressable.h"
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
            .highlighting = {{.tappable = {"icon_gift"},
                              .highlight = {"icon_gift"},
                              .zoom = {"icon_gift"},
                              .sound = {"click"}}}};
}

}  // namespace

ClubChatWindow::ClubChatWindow(const Club& club)
    : ChatWindow(clubChat(), {.name = "Club Chat",
                              .partner = club.id,
                              .panel = panelOf(club),
                              .messages = {.file = "ui/friends/chat/club_chat_text_box.json",
                                           .origin = 720,
                                           .textShift = -30,
                                           .lineSpacing = -12,
                                           .showsSenders = true},
                              .left = -730,
                              .top = 1236,
                              .width = 1070}),
      _clubId(club.id) {
    onCancel = [] { openClubList(); };
    onTap("icon_gift", [this] { openClub(_clubId); });
    events().addEventHandler(*this, {GameEvents::CLUB_DATA_RECEIVED});
}

ClubChatWindow::~ClubChatWindow() {
    // Another club's chat may be open already.
    if (clubChat().getPartner() == _clubId) clubChat().close();
}

void ClubChatWindow::show(std::shared_ptr<pelk::Layer> layer) {
    StripScreen::show(std::move(layer));
    clubChat().open(_clubId);
    clubs().request({_clubId});
}

void ClubChatWindow::handleEvent(const Event& /*event*/) {
    if (const Club* club = clubs().getClub(_clubId)) panel().setString("MEMBER_COUNT", membersOf(*club));
}

}  // namespace vandrel
