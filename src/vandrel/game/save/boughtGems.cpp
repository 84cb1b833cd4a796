#include "vandrel/game/save/boughtGems.h"

#include "pelk/base/contains.h"

#include <algorithm>

namespace vandrel {
namespace {

using pelk::Json;

/// More than any shop sells at a time.
constexpr double mostGems = 1e5;

const Json& playerIn(const Json& state) {
    static const Json nobody = Json::object();
    const Json* city = pelk::findMember(state, "gameController");
    const Json* player = city ? pelk::findMember(*city, "player") : nullptr;
    return player && player->is_object() ? *player : nobody;
}

bool hasReceived(const Json& player, const std::string& transaction) {
    const Json* received = pelk::findMember(player, "receivedPurchases");
    return received && received->is_array() && pelk::contains(*received, Json(transaction));
}

}  // namespace

BoughtGems gemsOnlyIn(const Json& givenUp, const Json& kept) {
    BoughtGems missing;
    const Json& player = playerIn(givenUp);
    const Json* bought = pelk::findMember(player, "purchasedGems");
    if (!bought || !bought->is_object()) return missing;
    for (const auto& [transaction, gems] : bought->items()) {
        if (!hasReceived(player, transaction) || hasReceived(playerIn(kept), transaction)) continue;
        if (const auto amount = pelk::asNumber(gems))
            missing[transaction] = std::clamp(*amount, 0.0, mostGems);
    }
    return missing;
}

void payInto(Json& state, const BoughtGems& gems) {
    Json& player = state["gameController"]["player"];
    double sum = pelk::readNumber(player, "premium").value_or(0);
    for (const auto& [transaction, amount] : gems) {
        sum += amount;
        player["receivedPurchases"].push_back(transaction);
        player["purchasedGems"][transaction] = amount;
    }
    player["premium"] = sum;
}

}  // namespace vandrel
