#include "vandrel/ui/hud/friends/FriendsStrip.h"

#include "pelk/base/letters.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/faces.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/popups/Popup.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;
using Item = FriendListAdapter::Item;

// Ids of the buttons among the items.
constexpr const char* clubsButton = "friends_clubs";
constexpr const char* createClubButton = "create_club";
constexpr const char* addFriendButton = "add_friend";
const std::string icons = "ui/friends/clubs/";

constexpr double height = 256, secondsToRise = 0.15;

double scaled(double length) { return unpacker().unpack("ui", length); }

UIDescription layout() {
    constexpr double tile = 128, leftOfList = 30;
    // In front of the windows that rise from behind it.
    constexpr double depth = 500000;
    const pelk::Size window = renderService().getWindowSize();
    return {.size = window,
            .children = {{.id = "bg",
                          .position = {right, bottom},
                          .size = {window.width, scaled(height)},
                          .depth = depth,
                          .disabled = true,
                          .image = ImageSettings{.texture = "ui/market/market_submenu_tiled_bg.png",
                                                 .uv = {0, 1, window.width / scaled(tile), 0},
                                                 .wrap = true}},
                         {.id = "friendlist",
                          .position = {right, bottom},
                          .size = {window.width - scaled(leftOfList), scaled(height)},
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

/// "Flora" of "Flora Finkel".
std::string firstNameOf(const std::string& name) { return name.substr(0, name.find(' ')); }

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

FriendsStrip::FriendsStrip(const std::shared_ptr<pelk::Layer>& hudLayer)
    : _view(UIFactory(hudLayer).createUI(layout())),
      _items(std::make_shared<FriendListAdapter>(
          [this](const std::string& id, Item::Kind kind) { choose(id, kind); })) {
    analyticsScreen = "Chat Window Controller";
    _view->getElementById<Rig>("cancel")->onTap("cancel", [this] { close(); });
    _server.on(ServerEvents::CHATS, [this](const auto&) { remindOfMessages(); });
    events().addEventHandler(*this,
                             {FriendManager::FRIENDS_REFRESH, FACES_DRAWN, GameEvents::CLUB_IDS_RECEIVED,
                              GameEvents::CLUB_DATA_RECEIVED, Chats::EVENTS::UnreadChanged});
}

// The strip

void FriendsStrip::show(std::shared_ptr<pelk::Layer> /*layer*/) {
    audioService().playSound("popup_open");
    _first.clear();
    for (const auto& [id, count] : chats().getUnread()) _first.insert(id);
    _items->greet();
    fill();
    _view->show();
    _view->getElementById<Scroll>("friendlist")->setAdapter(_items);
    _view->setPosition({0, scaled(height)});
    _view->seekPosition({0, 0}, secondsToRise);

    clubs().refresh();
    retrieveFriends();
    friendMarks().setLastChatTimestamp(gameClock().getTime());
    const std::string friendId = std::exchange(_friendOnOpen, "");
    if (_items->contains(friendId)) choose(friendId, Item::Kind::face);
}

void FriendsStrip::hide() {
    audioService().playSound("popup_close");
    lower();
    _view->getElementById<Scroll>("friendlist")->setAdapter(nullptr);
    _view->hide();
    events().fire(GameEvents::CLOSE_FRIENDS_LIST);
}

void FriendsStrip::close() { hudController().removeBottomHud(*this); }

void FriendsStrip::fill() {
    std::vector<Item> items = {
        {Item::Kind::button, clubsButton, tr("FRIENDS_CLUBS_BUTTON", "Friends\nClubs"), icons + "clubs.png"},
        {Item::Kind::button, createClubButton, tr("CREATE_CLUB_BUTTON", "Create\na club"),
         icons + "new_club.png"}};
    for (const auto& [id, membership] : memberships().getClubs()) {
        if (const Club* club = clubs().getClub(id))
            items.push_back({Item::Kind::club, id, club->name, "", clubLetters(club->name)});
    }
    items.push_back({Item::Kind::divider, "divider"});
    items.push_back({Item::Kind::button, addFriendButton, tr("ADD_FRIEND_BUTTON", "Add\nfriend"),
                     icons + "add_friend.png"});
    appendFriends(items);
    _items->setItems(std::move(items));
}

void FriendsStrip::appendFriends(std::vector<Item>& items) const {
    const std::size_t begin = items.size();
    for (const auto& [id, record] : friendManager().getFriends()) {
        if (id == credentials().getUserId()) continue;  // as a friend of the friend who is visited
        const Profile profile = profileOf(record);
        items.push_back({.id = id, .name = firstNameOf(profile.name), .picture = profile.picture});
    }
    std::ranges::stable_sort(
        items.begin() + static_cast<std::ptrdiff_t>(begin), items.end(), {},
        [this](const Item& face) { return std::pair(!_first.contains(face.id), face.name.get()); });
}

void FriendsStrip::handleEvent(const Event& /*event*/) {
    if (isShowing()) fill();
}

bool FriendsStrip::handleTouch(const std::shared_ptr<Touch>& touch) {
    const bool isTaken = _view->handleTouch(touch) || (_raised && _raised->handleTouch(touch));
    if (touch->getType() == Touch::Type::down) _tookTouchDown = isTaken;
    // The finger belongs to the strip until it is lifted: the list itself takes no taps.
    if (isTaken || _tookTouchDown) return true;
    const bool isLift = touch->getType() == Touch::Type::up;
    if (!isLift || (_raised && _raisedStays)) return _raised != nullptr;
    // A tap beside the strip closes it.
    close();
    return true;
}

// What rises from behind it

void FriendsStrip::choose(const std::string& id, Item::Kind kind) {
    const bool isOpen = id == _opened && _raised;
    // A second tap closes what the first has opened, but not the chat with a friend.
    if (isOpen && kind == Item::Kind::face) return;
    lower();
    if (isOpen) return;
    _opened = id;
    open(id, kind);
    _items->setOpen(_raised ? _opened : "");
}

void FriendsStrip::open(const std::string& id, Item::Kind kind) {
    if (kind == Item::Kind::face) {
        doors.openChat(id);
    } else if (kind == Item::Kind::club) {
        if (memberships().isInClub(id)) doors.openClubChat(id);
    } else if (id == clubsButton) {
        doors.openClubs();
    } else if (id == createClubButton) {
        doors.createClub();
    } else if (id == addFriendButton) {
        addFriend();
    }
}

void FriendsStrip::raise(std::shared_ptr<Window> window, bool ignoresTapsBeside) {
    _raisedStays = ignoresTapsBeside;
    if (window == _raised) return;
    if (const auto former = std::exchange(_raised, std::move(window))) former->hide();
    _raised->show(_view->getLayer());
}

void FriendsStrip::lower() {
    _opened.clear();
    _items->setOpen("");
    if (const auto window = std::exchange(_raised, nullptr)) window->hide();
}

void FriendsStrip::addFriend() {
    if (showNotConnected(tr("NO_INTERNET_NO_ADD_FRIEND",
                            "You need to have an active internet connection in order to add friends.")))
        return;
    close();
    if (canInviteFriends()) return inviteFriends();
    Popup::open(
        {.title = tr("ADD_FRIEND_ELSEWHERE_TITLE", "Make friends!"),
         .text = tr("ADD_FRIEND_ELSEWHERE_DESC",
                    "Tap one of your homes, then \"Info\" and \"Invite\". Friends without a home come "
                    "first: close their list to meet new people."),
         .buttons = {{.title = tr("ADD_FRIEND_ELSEWHERE_OK", "Got it")}}});
}

// New messages

void FriendsStrip::retrieveFriends() {
    friendManager().refreshFriends();
    chats().refresh();
}

/// Nell tells of unread messages when the player hasn't opened the strip for long.
void FriendsStrip::remindOfMessages() {
    const double silence = gameClock().getTime() - friendMarks().getLastChatTimestamp();
    if (chats().getUnread().empty() || silence < tables().misc.newMessagesDisplayAfterTime ||
        _helper->isSpeaking())
        return;
    _helper->show("ftue_button_popup", {.consequentText = {localized(tables().social.newMessages)},
                                        .closePopupOnTextOver = true,
                                        .hideOnParade = true});
}

}  // namespace vandrel
