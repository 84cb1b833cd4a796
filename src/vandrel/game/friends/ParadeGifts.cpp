#include "vandrel/game/friends/ParadeGifts.h"

#include "pelk/files/digest.h"
#include "pelk/time/Timer.h"
#include "quarlo/base/textOf.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/SyncController.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/progress.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constexpr const char* noteType = Note::Types::LaunchedFriendParade;
constexpr const char* mark = "mark";
constexpr std::size_t mostGifts = 50, mostHouses = 2000;

/// Fun on a cell; nothing where somebody wrote nonsense.
struct Fun {
    double amount = 0;
    quarlo::Cell cell;
};
std::optional<Fun> readFun(const Json& entry) {
    const double amount = pelk::readNumber(entry, "fun").value_or(0);
    const Json* cell = pelk::findMember(entry, "cellpos");
    if (!std::isfinite(amount) || amount <= 0 || !cell || !cell->is_array() || cell->size() != 2)
        return std::nullopt;
    const auto x = pelk::asInt((*cell)[0]), y = pelk::asInt((*cell)[1]);
    return x && y ? std::optional(Fun{amount, {*x, *y}}) : std::nullopt;
}

std::string nameOf(const std::string& userId) {
    const FriendRecord* sender = friendManager().getFriend(userId);
    const SocialInfo* facebook = sender ? findFacebook(sender->socialInfo) : nullptr;
    return facebook && facebook->uname ? *facebook->uname
                                       : tr("POPUP_PARADE_GENERIC_FRIEND_NAME", "A friend").get();
}

void tellParade(const std::string& friendName) {
    screens().showMessage(
        {.title = tr("POPUP_PARADE_RECEIVED_TITLE", "Parade!"),
         .text =
             quarlo::format(tr("POPUP_PARADE_RECEIVED_DESC",
                               "${name} launched a parade in your city! Your buildings now have more fun!"),
                            {{"name", friendName}}),
         .buttons = {{.title = tr("POPUP_PARADE_RECEIVED_OK", "Hooray!")}}});
}

}  // namespace

ParadeGifts::ParadeGifts() {
    using E = ServerEvents;
    _server.on(E::NOTIFICATION_POSTED, [this](const Json&) { hearAnswer(); });
    _server.on(E::ERROR, [this](const Json& error) {
        if (pelk::readText(error, "call") == "postNotification") hearAnswer();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) {
        _isSending = false;
        if (_gifts.empty()) return;
        sendAfterSave();
        quarlo::events().fire(GameEvents::WORTH_SAVING);
    });
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP});
}

// On their way

void ParadeGifts::collect() {
    Json content = Json::array();
    for (const auto& structure : city().getMapObjects()) {
        const auto* house = dynamic_cast<const GuestBuilding*>(structure.get());
        if (!house || house->getAddedFun() <= 0) continue;
        const quarlo::Cell cell = house->getCellPos();
        content.push_back({{"fun", house->getAddedFun()}, {"cellpos", {cell.x, cell.y}}});
    }
    const std::string friendId = guestId().value_or("");
    if (content.empty() || friendId.empty()) return;
    // By it the friend's game sees when a gift comes a second time.
    content.front()[mark] =
        pelk::md5(credentials().getUserId() + friendId + quarlo::textOf(gameClock().getTime()));
    _gifts.push_back({friendId, std::move(content)});
    while (_gifts.size() > mostGifts) _gifts.pop_front();
}

/// Whoever is killed before has neither given nor won anything.
void ParadeGifts::sendAfterSave() {
    syncController().afterSave([this] { send(); });
}

void ParadeGifts::send() {
    if (_isSending || _gifts.empty() || !gameClient().isLoggedIn()) return;
    _isSending = true;
    gameClient().postNotification(noteType, _gifts.front().friendId, _gifts.front().content);
}

void ParadeGifts::hearAnswer() {
    if (!std::exchange(_isSending, false)) return;
    if (!_gifts.empty()) _gifts.pop_front();
    quarlo::events().fire(GameEvents::WORTH_SAVING);
    send();
}

void ParadeGifts::handleEvent(const quarlo::Event& /*event*/) {
    if (_gifts.empty() || isGuesting()) return;
    sendAfterSave();
    // The frame in which a city opens has enough to do.
    pelk::after(0, [] { quarlo::events().fire(GameEvents::WORTH_SAVING); });
}

// Found at home

void ParadeGifts::unwrap(const std::string& senderId, const Json& content) {
    if (!content.is_array() || content.empty() || content.size() > mostHouses) return;
    const std::string name = pelk::readText(content.front(), mark).value_or("");
    if (!name.empty()) {
        if (std::ranges::find(_found, name) != _found.end()) return;
        _found.push_back(name);
        if (_found.size() > mostGifts) _found.erase(_found.begin());
    }
    bool isThereAny = false;
    for (const Json& entry : content) {
        const auto fun = readFun(entry);
        if (!fun) continue;
        isThereAny = true;
        if (const auto house = std::dynamic_pointer_cast<Building>(city().structureAt(fun->cell)))
            house->addFun(fun->amount);
    }
    if (isThereAny) tellParade(nameOf(senderId));
}

// In the save

void ParadeGifts::forget() {
    _gifts.clear();
    _found.clear();
    _isSending = false;
}

Json ParadeGifts::serialize() const {
    Json gifts = Json::array();
    for (const Gift& gift : _gifts) gifts.push_back({{"friend", gift.friendId}, {"content", gift.content}});
    return {{"gifts", std::move(gifts)}, {"found", _found}};
}

void ParadeGifts::deserialize(const quarlo::SavedRecord& record) {
    forget();
    record.read("found", _found);
    for (const quarlo::SavedRecord& saved : record.list("gifts")) {
        Gift gift;
        if (saved.read("friend", gift.friendId) && saved.read("content", gift.content))
            _gifts.push_back(std::move(gift));
    }
}

}  // namespace vandrel
