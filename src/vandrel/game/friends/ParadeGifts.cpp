#include "vandrel/game/friends/ParadeGifts.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/map/savedPlace.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <variant>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

constexpr const char* noteType = Note::Types::LaunchedFriendParade;
constexpr std::size_t mostHouses = 2000;

/// Fun for the house on a cell.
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
    return x && y ? std::optional(Fun{amount, boundedCell(*x, *y)}) : std::nullopt;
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

double mostFunOfAParade() {
    double strongest = 0, slots = 0, boost = 0;
    for (const FloatRecord& record : tables().floats) strongest = std::max(strongest, record.funAmount);
    for (const double count : tables().player.extraFloatsByLevel) slots = std::max(slots, count);
    for (const PowerupRecord& record : tables().powerups) {
        if (const auto* fun = std::get_if<FunBoost>(&record.effect)) boost = std::max(boost, fun->amount);
    }
    return slots * strongest * (1 + boost) * tables().misc.flotillaFunMultiplier;
}

ParadeGifts::ParadeGifts() { quarlo::events().addEventHandler(*this, {NoteArrived::name}); }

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
    outbox().post(noteType, friendId, std::move(content));
}

void ParadeGifts::handleEvent(const quarlo::Event& event) {
    const auto* arrived = event.as<NoteArrived>();
    if (!arrived || arrived->note->type != noteType) return;
    unwrap(arrived->note->senderId, arrived->note->content);
    inbox().dismiss(*arrived->note);
}

void ParadeGifts::unwrap(const std::string& senderId, const Json& content) {
    if (!content.is_array() || content.empty() || content.size() > mostHouses) return;
    bool isThereAny = false;
    std::map<std::shared_ptr<Building>, double> houses;
    for (const Json& entry : content) {
        const auto fun = readFun(entry);
        if (!fun) continue;
        isThereAny = true;
        if (const auto house = std::dynamic_pointer_cast<Building>(city().structureAt(fun->cell)))
            houses[house] += fun->amount;
    }
    if (!isThereAny) return;
    const double most = mostFunOfAParade();
    for (const auto& [house, fun] : houses) house->addFun(std::min(fun, most));
    whenTownIsFree([name = nameOf(senderId)] { tellParade(name); });
}

}  // namespace vandrel
