#include "vandrel/ui/hud/friends/FriendsController.h"

#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/map/bubbles/FriendBubble.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"

#include <cassert>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

FriendsController* current = nullptr;

UIDescription corner(const std::string& file, const char* atRest, std::vector<RigHighlight> buttons) {
    return {.id = "buttons",
            .position = {right, bottom},
            .depth = 2000,
            .method = "ui",
            .rig = rig({.file = file,
                        .skin = "default",
                        .animations = {{"idle", atRest}},
                        .highlighting = std::move(buttons)})};
}

UIDescription ownCityLayout() {
    UIDescription button =
        corner("ui/main_screen/friends.json", "hidden", {pressable("friends", {"friends_icon"})});
    button.globalId = "friends_list_button";
    return button;
}

UIDescription friendCityLayout() {
    return corner("ui/main_screen/friends_friend_city.json", "idle",
                  {pressable("friends", {"friends_icon"}), pressable("leave", {"leave_icon"})});
}

bool isUnlocked() { return hasTrigger(PermanentTriggers::SHOW_FRIENDS_BTN); }

}  // namespace

FriendsController& friendsController() {
    assert(current && "the friends' button is part of the city's screens");
    return *current;
}

FriendsController::FriendsController(HudController& hud)
    : _hud(hud),
      _ownCity(UIFactory(hud.getLayer()).createUI<Rig>(ownCityLayout())),
      _friendCity(UIFactory(hud.getLayer()).createUI<Rig>(friendCityLayout())),
      _strip(std::make_shared<ChatWindowController>(hud.getLayer())) {
    assert(!current && "one at a time");
    current = this;
    for (const auto& button : {_ownCity, _friendCity}) {
        button->onTap("friends", [this] {
            if (isUnlocked()) openFriendsList();
        });
    }
    _friendCity->onTap("leave", [] { visits().returnHome(); });
    events().addEventHandler(
        *this, {UpdatedPermanentTrigger::name, GameEvents::STARTUP, GameController::EVENTS::OpenChatSquare,
                FoundUnreadChats::name, ReceivedChatMessage::name, ClosedFriendsList::name,
                TouchedBubble::name, FriendManager::FRIENDS_REFRESH});
}

FriendsController::~FriendsController() { current = nullptr; }

void FriendsController::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    (isGuesting() ? _friendCity : _ownCity)->show();
    refreshLook();
}

void FriendsController::hide() {
    _ownCity->hide();
    _friendCity->hide();
}

bool FriendsController::handleTouch(const std::shared_ptr<Touch>& touch) {
    return _ownCity->handleTouch(touch) || _friendCity->handleTouch(touch);
}

void FriendsController::refreshLook() {
    const auto& button = _friendCity->isShowing() ? _friendCity : _ownCity;
    if (!button->isShowing()) return;
    const bool hasNews = _hasNews && chats().hasFriendWritten();
    button->setSkin(hasNews ? "new_messages" : "empty");
    const char* const atRest = button == _friendCity ? "idle" : isUnlocked() ? "idle_fixed" : "hidden";
    const bool callsForAttention = hasNews && (isUnlocked() || isGuesting());
    button->switchAnimation(callsForAttention ? "new_messages" : atRest, Playing::inLoop);
}

void FriendsController::showUnreadMessages() {
    _hasNews = true;
    refreshLook();
}

void FriendsController::hideUnreadMessages() {
    _hasNews = false;
    refreshLook();
}

void FriendsController::openFriendsList() {
    events().fire(AttemptOpenFriendsList{*this});
    if (!isUnlocked() && !hasTrigger(PermanentTriggers::FORCE_OPEN_FRIENDSLIST)) {
        if (hasTrigger(PermanentTriggers::CAN_DISPLAY_FB_LOGIN_POPUP)) screens().askToConnectSocial();
        return events().fire(RequestFacebookLogin{*this});
    }
    openStrip();
    events().fire(OpenedFriendsList{*this});
    showNotConnectedPopup();
}

void FriendsController::showFriendChat(const std::string& friendId) {
    _strip->setFriendOnOpen(friendId);
    openStrip();
}

void FriendsController::visit(const std::string& friendId) {
    _strip->close();
    visits().visitFriend(friendId);
}

void FriendsController::openStrip() {
    getStructureSelector().deselect();
    _hud.pushBottomHud(_strip, {.canSelect = false});
}

void FriendsController::handleEvent(const Event& event) {
    if (event == GameController::EVENTS::OpenChatSquare) return openFriendsList();
    if (const auto* touched = event.as<TouchedBubble>()) {
        const auto* face = dynamic_cast<const FriendBubble*>(touched->bubble.get());
        const bool isOther = face && face->getFriend() != credentials().getUserId();
        return isOther ? showFriendChat(face->getFriend()) : void();
    }
    if (event == FoundUnreadChats::name) return showUnreadMessages();
    if (event == ReceivedChatMessage::name) return _strip->isShowing() ? void() : showUnreadMessages();
    if (event == ClosedFriendsList::name) return hideUnreadMessages();
    refreshLook();
}

}  // namespace vandrel
