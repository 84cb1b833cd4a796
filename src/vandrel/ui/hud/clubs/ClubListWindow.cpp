#include "vandrel/ui/hud/clubs/ClubListWindow.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/ui/base/hudLength.h"
#include "vandrel/ui/base/notch.h"
#include "vandrel/ui/base/pressable.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

std::vector<UIDescription> windowLayout() {
    constexpr double listLeft = 10, listTop = 1360;
    const double unit = unpacker().multiplier(chatMethod);
    // Where the strip is high, the last club would lie behind it.
    const pelk::Size list{680, std::min(1100.0, listTop - heightOfStrip())};
    // Beside the strip the drawer's lower end would stand bare.
    UIDescription awning = stripAwning(0, hudLength(leftOfAwning));
    awning.depth = 4000;
    return {
        {.id = "main_list",
         .position = {notchDepth(), bottom},
         .depth = 150,
         .method = chatMethod,
         .rig = rig({.file = "ui/friends/chat/club_list_window.json",
                     .animations = {{"idle", "animation"}},
                     .strings = {{"FRIENDS_NAME", tr("FRIENDS_CLUBS_LIST_HEADER_TEXT", "Friends' Clubs")}},
                     .highlighting = {pressable("cancel")},
                     .propagateTouch = false})},
        {.id = "club_list",
         .position = {notchDepth() + listLeft * unit,
                      renderService().getWindowSize().height - listTop * unit},
         .size = {list.width * unit, list.height * unit},
         .depth = 3000,
         .scroll = ScrollSettings{.orientation = Orientation::vertical}},
        std::move(awning)};
}

}  // namespace

ClubListWindow::ClubListWindow(Ask ask)
    : StripScreen({.name = "Friends' Clubs", .openSound = "", .closeSound = "", .children = windowLayout()}),
      _ask(ask),
      _clubs(std::make_shared<ClubListScrollAdapter>()) {
    _clubs->refresh();
    view().getElementById<Scroll>("club_list")->setAdapter(_clubs);
    events().addEventHandler(*this, {GameEvents::CLUB_IDS_RECEIVED, GameEvents::CLUB_DATA_RECEIVED,
                                     MetMembers::name, AvatarUpdate::name});
}

void ClubListWindow::show(std::shared_ptr<pelk::Layer> layer) {
    StripScreen::show(std::move(layer));
    if (_ask == Ask::yes) clubs().refresh();
}

void ClubListWindow::handleEvent(const Event& event) {
    const bool isAboutPeople = event == MetMembers::name || event == AvatarUpdate::name;
    isAboutPeople ? _clubs->updateAvatars() : _clubs->refresh();
}

}  // namespace vandrel
