#include "vandrel/game/player/Wallet.h"

#include "pelk/base/contains.h"
#include "pelk/base/guard.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/device/Host.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"

#include <algorithm>
#include <utility>

namespace vandrel {

Wallet::Wallet() : _coins(tables().player.startCoins), _premium(tables().player.startPremium) {}

void Wallet::repair(int most) {
    _coins = std::max(_coins, 0.0);
    _premium = std::max(_premium, 0.0);
    for (auto& [kind, keys] : _keys) keys = std::clamp(keys, 0, most);
}

bool Wallet::hasCoins(double amount) const { return quarlo::host().unlocked || amount <= _coins; }
bool Wallet::hasPremium(double amount) const { return quarlo::host().unlocked || amount <= _premium; }

void Wallet::changePremium(double difference) {
    _premium += difference;
    setDimension("gems", _premium);
}

void Wallet::addCoins(double amount, std::optional<double> experienceScale,
                      std::shared_ptr<quarlo::Object> source) {
    _coins += amount;
    quarlo::events().fire(ReceivedCoins{amount, experienceScale, std::move(source)});
    setDimension("coins", _coins);
    gameLoops().refreshUI();
}

void Wallet::payCoins(double amount, PaySound sound) {
    if (!pelk::expect(hasCoins(amount), "coins are paid that the player has not got")) return;
    if (sound == PaySound::purchase) quarlo::audioService().playSound("purchase");
    if (quarlo::host().unlocked) return;
    _coins -= amount;
    setDimension("coins", _coins);
    sendByConfig("spent_coins", amount);
    gameLoops().refreshUI();
}

void Wallet::addPremium(double amount, std::shared_ptr<quarlo::Object> source) {
    changePremium(amount);
    quarlo::events().fire(ReceivedPremium{amount, std::move(source)});
    gameLoops().refreshUI();
}

void Wallet::payPremium(double amount) {
    if (!pelk::expect(hasPremium(amount), "gems are paid that the player has not got")) return;
    quarlo::audioService().playSound("purchase");
    if (quarlo::host().unlocked) return;
    changePremium(-amount);
    sendByConfig("spent_gems", amount);
    gameLoops().refreshUI();
}

bool Wallet::receivePurchase(const std::string& transactionId, double gems) {
    if (pelk::contains(_receivedPurchases, transactionId)) return false;
    // The store forgets a purchase soon after it was received.
    constexpr std::size_t remembered = 100;
    if (_receivedPurchases.size() >= remembered) {
        _purchasedGems.erase(_receivedPurchases.front());
        _receivedPurchases.erase(_receivedPurchases.begin());
    }
    _receivedPurchases.push_back(transactionId);
    _purchasedGems[transactionId] = gems;
    addPremium(gems);
    return true;
}

void Wallet::addKey(const std::string& kind, int count) { _keys[kind] += count; }

}  // namespace vandrel
