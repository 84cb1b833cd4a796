#include "vandrel/ui/hud/friends/ChatWindowController.h"

#include "pelk/base/letters.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/ui/base/hudLength.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;
using Item = FriendListAdapter::Item;

// Ids of the buttons among the items.
constexpr const char* createClubButton = "create_club";
constexpr const char* addFriendButton = "add_friend";
/// Clubs stand behind the two buttons for clubs.
constexpr std::size_t placeOfClubs = 2;

UIDescription layout() {
    constexpr double leftOfList = 250;
    // In front of the windows that rise from behind it.
    constexpr double depth = 500000;
    const pelk::Size window = renderService().getWindowSize();
    UIDescription awning = stripAwning(hudLength(leftOfAwning), window.width);
    awning.id = "bg";
    awning.depth = depth;
    return {.size = window,
            .children = {std::move(awning),
                         {.id = "friendlist",
                          .position = {right, bottom},
                          .size = {window.width - hudLength(leftOfList), hudLength(stripHeight)},
                          .depth = depth + 100,
                          .scroll = ScrollSettings{}},
                         {.id = "cancel",
                          .globalId = "friend_list_cancel",
                          .position = {right, bottom},
                          .depth = depth + 50000,
                          .method = "ui",
                          .rig = rig({.file = "ui/friends/chat/chat_cancel.json",
                                      .highlighting = {pressable("cancel", {"cancel_icon"})}})}}};
}

std::size_t endOfLetter(const std::string& text, std::size_t begin) {
    if (begin >= text.size()) return text.size();
    do ++begin;
    while (begin < text.size() && pelk::continuesLetter(text[begin]));
    return begin;
}

}  // namespace

std::string clubLetters(const std::string& name) {
    constexpr const char* blanks = " \t\r\n";
    const std::size_t gap = name.find_first_of(blanks);
    std::string letters;
    if (gap == std::string::npos) {
        letters = name.substr(0, endOfLetter(name, endOfLetter(name, 0)));
    } else {
        const std::size_t second = std::min(name.find_first_not_of(blanks, gap), name.size());
        letters = name.substr(0, std::min(gap, endOfLetter(name, 0))) +
                  name.substr(second, endOfLetter(name, second) - second);
    }
    for (char& byte : letters) {
        if (byte >= 'a' && byte <= 'z') byte = static_cast<char>(byte - 'a' + 'A');
    }
    return letters;
}

static Item iconOf(const Club& club) {
    return {.kind = Item::Kind::club, .id = club.id, .letters = clubLetters(club.name)};
}

ChatWindowController::ChatWindowController(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _view(UIFactory(hudLayer).createUI(layout())),
      _items(std::make_shared<FriendListAdapter>(
          [this](const std::string& id, Item::Kind kind) { choose(id, kind); })) {
    analyticsScreen = "Chat Window Controller";
    _view->getElementById<Rig>("cancel")->onTap("cancel", [this] { close(); });
    _server.on(ServerEvents::SOC_FRIENDS_REPORTED, [](const auto&) {
        if (isGuesting() || !gameController().isRunning()) return;
        friendManager().refreshQuietly();
        chats().refresh();
    });
    events().addEventHandler(*this, {FriendManager::FRIENDS_REFRESH, ReceivedChatMessage::name,
                                     GameEvents::CLUB_IDS_RECEIVED, GameEvents::CLUB_DATA_RECEIVED});
}

// The strip

void ChatWindowController::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    audioService().playSound("popup_open");
    clubs().refresh();
    if (!_items->isEmpty()) fill();  // somebody may have written since
    _view->getElementById<Scroll>("friendlist")->setAdapter(_items);
    _view->show();
    retrieveFriends();
    friendMarks().setLastChatTimestamp(gameClock().getTime());
    const std::string friendId = std::exchange(_friendOnOpen, "");
    if (_items->contains(friendId)) choose(friendId, Item::Kind::face);
}

void ChatWindowController::hide() {
    friendManager().dropRefresh();
    audioService().playSound("popup_close");
    lower();
    if (const auto step = _step.lock(); step && step->isShowing()) step->hide();
    _view->getElementById<Scroll>("friendlist")->setAdapter(nullptr);
    _view->hide();
    events().fire(ClosedFriendsList{*this});
}

void ChatWindowController::close() { getHudController().removeBottomHud(*this); }

void ChatWindowController::fill() {
    std::vector<Item> items = {
        {.kind = Item::Kind::button, .id = clubsButton, .text = tr("FRIENDS_CLUBS_BUTTON", "Friends\nClubs")},
        {.kind = Item::Kind::button,
         .id = createClubButton,
         .text = tr("CREATE_CLUB_BUTTON", "Create\na club")}};
    for (const auto& [id, membership] : memberships().getClubs()) {
        if (const Club* club = clubs().getClubData(id)) items.push_back(iconOf(*club));
    }
    items.push_back({.kind = Item::Kind::divider, .id = "divider"});
    items.push_back(
        {.kind = Item::Kind::button, .id = addFriendButton, .text = tr("ADD_FRIEND_BUTTON", "Add\nfriend")});
    const auto buttonsAndClubs = static_cast<std::ptrdiff_t>(items.size());
    for (const auto& [id, record] : friendManager().getFriends()) {
        if (id == credentials().getUserId()) continue;  // as a friend of the friend who is visited
        items.push_back(
            {.id = id, .picture = profileOf(record).picture, .hasNews = chats().getUnread().contains(id)});
    }
    // Among hundreds of friends nobody would find the one who has written. Who is being answered stays there.
    std::stable_partition(items.begin() + buttonsAndClubs, items.end(),
                          [](const Item& face) { return face.hasNews || face.id == chats().getPartner(); });
    _items->setItems(std::move(items));
}

void ChatWindowController::createClubIcon(const std::string& clubId, std::size_t place) {
    const Club* club = clubs().getClubData(clubId);
    if (club && !_items->contains(clubId)) _items->insert(iconOf(*club), place);
}

void ChatWindowController::removeClubIcon(const std::string& clubId) { _items->remove(clubId); }

void ChatWindowController::refreshClubIcons() {
    const std::vector<Item> before = _items->getItems();
    if (before.empty()) return;  // friends come first
    for (const Item& item : before) {
        if (item.kind == Item::Kind::club && !memberships().isInClub(item.id)) removeClubIcon(item.id);
    }
    for (const auto& [id, membership] : memberships().getClubs()) createClubIcon(id, placeOfClubs);
}

void ChatWindowController::handleEvent(const Event& event) {
    if (event == FriendManager::FRIENDS_REFRESH) return fill();
    const auto* received = event.as<ReceivedChatMessage>();
    if (!received) return refreshClubIcons();
    if (chats().getPartner() != received->friendId) _items->markUnread(received->friendId);
}

bool ChatWindowController::handleTouch(const std::shared_ptr<Touch>& touch) {
    const bool isMute = _raised && _raisedTakes == Beside::everything;
    const bool isTaken = (!isMute && _view->handleTouch(touch)) || (_raised && _raised->handleTouch(touch));
    if (touch->getType() == Touch::Type::down) _tookTouchDown[touch->getId()] = isTaken;
    // The finger belongs to the strip until it is lifted: the list itself takes no taps.
    if (isTaken || _tookTouchDown[touch->getId()]) return true;
    const Beside takes = _raised ? _raisedTakes : Beside::nothing;
    const bool isTap = touch->getType() == Touch::Type::up && !touch->onlyDrags;
    if (takes == Beside::nothing && (!isTap || touch->hasMoved())) return false;
    if (isTap && (takes == Beside::nothing || takes == Beside::drags)) close();
    return true;
}

// What rises from behind it

void ChatWindowController::choose(const std::string& id, Item::Kind kind) {
    const bool isOpen = id == _opened;
    if (kind == Item::Kind::face) {
        if (isOpen) return;
        lower();
        doors.openChat(id);
        _items->setOpen(id);
    } else if (kind == Item::Kind::club) {
        if (!memberships().isInClub(id)) return;
        lower();
        doors.openClubChat(id);
    } else if (id == addFriendButton) {
        addFriend();
    } else {
        lower();
        if (isOpen) return;
        id == clubsButton ? doors.openClubs() : doors.createClub();
    }
}

void ChatWindowController::raise(std::shared_ptr<Window> window, Beside takes, std::string item) {
    if (!isShowing()) return;
    _raisedTakes = takes;
    _opened = std::move(item);
    if (window == _raised) return;
    if (const auto former = std::exchange(_raised, std::move(window))) former->hide();
    _raised->show(_view->getLayer());
}

void ChatWindowController::lower() {
    _opened.clear();
    _items->resetChatSkin();
    if (const auto window = std::exchange(_raised, nullptr)) window->hide();
}

void ChatWindowController::addFriend() {
    if (showNotConnectedPopup(tr("NO_INTERNET_NO_ADD_FRIEND",
                                 "You need to have an active internet connection in order to add friends.")))
        return;
    close();
    if (canInviteFriends()) return inviteFriends();
    screens().showMessage({.title = tr("ADD_FRIEND_ELSEWHERE_TITLE", "Make friends!"),
                           .text = tr("ADD_FRIEND_ELSEWHERE_DESC",
                                      "Tap one of your homes, then \"Info\" and \"Invite\". Whoever moves in "
                                      "is your friend."),
                           .buttons = {{.title = tr("ADD_FRIEND_ELSEWHERE_OK", "Got it")}}});
}

// New messages

void ChatWindowController::retrieveFriends() {
    friendManager().refreshFriends();
    chats().refresh();
}

}  // namespace vandrel
