#include "vandrel/ui/hud/friends/FriendParadePopup.h"

#include "pelk/time/Timer.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/friends/Visits.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/faces.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/avatar/AvatarFigure.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/framedPicture.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <set>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using House = ReceivedParade::House;

constexpr std::size_t shownHouses = 3, shownFaces = 3;

std::string numbered(const char* name, std::size_t place) { return name + std::to_string(place + 1); }

LocalizedString pointsOf(double fun) {
    return format(tr("PARADE_FUN_POINTS", "+${fun}"), {{"fun", std::round(fun)}});
}

std::string nameOf(const FriendRecord& record) {
    const bool isKnown = record.name || findFacebook(record.socialInfo);
    return isKnown ? profileOf(record).name : tr("POPUP_PARADE_GENERIC_FRIEND_NAME", "A friend").get();
}

LocalizedString namesOf(const std::vector<FriendParadePopup::Visitor>& visitors) {
    const std::string first = nameOf(visitors.front().record);
    if (visitors.size() == 1) return first;
    if (visitors.size() == 2)
        return format(tr("PARADE_BY_TWO", "${first} and ${second}"),
                      {{"first", first}, {"second", nameOf(visitors.back().record)}});
    return format(tr("PARADE_BY_MANY", "${first}, ${second} and ${count} more"),
                  {{"first", first},
                   {"second", nameOf(visitors[1].record)},
                   {"count", static_cast<double>(visitors.size() - 2)}});
}

UIDescription layout(const std::vector<FriendParadePopup::Visitor>& visitors, double fun) {
    return popupPanel(
        {.file = "ui/popups/popup_friend_parade.json",
         .skin = visitors.size() == 1 ? "one" : "several",
         .strings = {{"POPUP_TITLE", tr("POPUP_PARADE_RECEIVED_TITLE", "Parade!")},
                     {"POPUP_TXT",
                      format(tr("POPUP_PARADE_RECEIVED_DESC",
                                "${name} launched a parade in your city! Your buildings now have more fun!"),
                             {{"name", namesOf(visitors)}})},
                     {"VISITOR_NAME", nameOf(visitors.front().record)},
                     {"FUN", pointsOf(fun)},
                     {"BTN_OK", tr("POPUP_PARADE_RECEIVED_OK", "Hooray!")},
                     {"BTN_VISIT", tr("CHAT_VISIT", "Visit")}},
         .highlighting = {closeButton(), pressable("ok"), pressable("visit", {"visit_icon"})}});
}

double sumOf(const std::vector<House>& houses) {
    double fun = 0;
    for (const House& house : houses) fun += house.fun;
    return fun;
}

}  // namespace

FriendParadePopup::FriendParadePopup(std::vector<Visitor> visitors, std::vector<House> houses)
    : Screen({.name = "Friend Parade Popup", .children = {layout(visitors, sumOf(houses))}}),
      _visitors(std::move(visitors)) {
    showVisitors();
    std::ranges::stable_sort(houses, std::greater(), &House::fun);
    houses.resize(std::min(houses.size(), shownHouses));
    for (std::size_t place = 0; place < shownHouses; ++place) {
        if (place < houses.size()) {
            showHouse(place, houses[place]);
        } else {
            for (const char* slot : {"card_", "heart_"})
                panel().setAttachment(numbered(slot, place), numbered(slot, place), "");
            panel().setString(numbered("HOUSE_FUN_", place), "");
        }
    }
    onTap("ok", [this] { hide(); });
    onTap("visit", [this, friendId = _visitors.front().userId] {
        hide();
        visits().visitFriend(friendId);
    });
    if (_visitors.size() > 1) events().addEventHandler(*this, {FACES_DRAWN});
}

void FriendParadePopup::handleEvent(const Event& /*event*/) { showVisitors(); }

void FriendParadePopup::showVisitors() {
    if (_visitors.size() == 1) {
        panel().setAttachment("avatar_thumbnail", "avatar_thumbnail",
                              std::shared_ptr<SlotGuest>(std::make_shared<AvatarFigure>(
                                  _visitors.front().record.avatar, AvatarFigure::Options{.scale = 0.9})));
        return;
    }
    for (std::size_t place = 0; place < shownFaces; ++place) {
        const bool isThere = place < _visitors.size();
        if (!isThere) panel().setAttachment(numbered("ring_", place), numbered("ring_", place), "");
        panel().setAttachment(
            numbered("face_", place), numbered("face_", place),
            isThere ? maskedPicture(portraitOf(profileOf(_visitors[place].record))) : SlotPicture(""));
    }
}

void FriendParadePopup::showHouse(std::size_t place, const House& house) {
    constexpr pelk::Rect card{-100, -50, 100, 90};
    constexpr double first = -64, step = 290, ground = -52;
    const auto picture = framedPicture(
        IconLoader::getStructureIcon(house.id, {.method = popupMethod, .depth = 1000}), popupMethod, card);
    picture->setPosition(popupPlace(first + step * static_cast<double>(place), ground));
    view().addElement(picture);
    panel().setString(numbered("HOUSE_FUN_", place), pointsOf(house.fun));
}

// When they come

FriendParades::FriendParades() { events().addEventHandler(*this, {ReceivedParade::name}); }

void FriendParades::handleEvent(const Event& event) {
    _parades.push_back(*event.as<ReceivedParade>());
    // Others come in the same frame.
    if (_parades.size() == 1) pelk::after(0, _whileAlive([this] { lookUp(); }));
}

void FriendParades::lookUp() {
    std::set<std::string> strangers;
    for (const ReceivedParade& parade : _parades) {
        if (!friendManager().getFriend(parade.senderId)) strangers.insert(parade.senderId);
    }
    if (strangers.empty()) return tell({});
    _lookup.find({strangers.begin(), strangers.end()},
                 [this](const PlayerLookup::Records& found) { tell(found); });
}

void FriendParades::tell(const PlayerLookup::Records& strangers) {
    std::vector<FriendParadePopup::Visitor> visitors;
    // All parades may have passed the same house.
    std::map<std::pair<int, int>, House> houses;
    for (const ReceivedParade& parade : std::exchange(_parades, {})) {
        for (const House& house : parade.houses)
            houses.try_emplace({house.cell.x, house.cell.y}, House{house.id}).first->second.fun += house.fun;
        const auto isKnown = [&](const auto& visitor) { return visitor.userId == parade.senderId; };
        if (std::ranges::any_of(visitors, isKnown)) continue;
        const FriendRecord* record = friendManager().getFriend(parade.senderId);
        const auto stranger = strangers.find(parade.senderId);
        if (!record && stranger != strangers.end()) record = &stranger->second;
        visitors.push_back({parade.senderId, record ? *record : FriendRecord()});
    }
    if (visitors.empty()) return;
    const auto all = std::views::values(houses);
    Screen::open<FriendParadePopup>(visitors, std::vector<House>(all.begin(), all.end()));
}

}  // namespace vandrel
