#pragma once

#include "quarlo/base/Object.h"
#include "quarlo/events/Event.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// Earns coins or gems, but is no thing of the city: "daily_reward".
struct NamedSource : quarlo::Object {
    explicit NamedSource(std::string name) : name(std::move(name)) {}
    std::string name;
};

struct ReceivedCoins {
    static constexpr const char* name = "receivedCoins";
    double amount;
    std::optional<double> experienceScale;
    std::shared_ptr<quarlo::Object>
        source;  ///< the float, venue, pickup or name that earned them; or nullptr
    [[nodiscard]] quarlo::EventArgument argument() const { return amount; }
};
struct ReceivedPremium {
    static constexpr const char* name = "receivedPremium";
    double amount;
    std::shared_ptr<quarlo::Object> source;
    [[nodiscard]] quarlo::EventArgument argument() const { return amount; }
};

/// What the player pays with: coins, gems (the premium currency), and keys for floats.
///
/// Whoever takes something asks first: `hasCoins` before `payCoins`, or both through `withCoins`.
class Wallet {
public:
    /// Begins with what a new player has.
    Wallet();

    [[nodiscard]] double getCoins() const { return _coins; }
    [[nodiscard]] bool hasCoins(double amount) const;
    /// `source`: the float, venue or pickup that earned them.
    void addCoins(double amount, std::optional<double> experienceScale = {},
                  std::shared_ptr<quarlo::Object> source = nullptr);
    enum class PaySound { purchase, none };
    void payCoins(double amount, PaySound sound = PaySound::purchase);
    [[nodiscard]] double getPremium() const { return _premium; }
    [[nodiscard]] bool hasPremium(double amount) const;
    void addPremium(double amount, std::shared_ptr<quarlo::Object> source = nullptr);
    void payPremium(double amount);
    /// Gems bought for money. False when this purchase was received before: then nothing changes.
    bool receivePurchase(const std::string& transactionId, double gems);

    /// `kind`: which floats the keys are for.
    void addKey(const std::string& kind, int count = 1);
    /// The live table: the float shop takes keys out of it.
    [[nodiscard]] std::map<std::string, int>& getKeys() { return _keys; }

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& wallet, const Visit& visit) {
        visit("coins", wallet._coins);
        visit("premium", wallet._premium);
        visit("keys", wallet._keys);
        visit("receivedPurchases", wallet._receivedPurchases);
        visit("purchasedGems", wallet._purchasedGems);
    }
    /// After a load, whose record may come from anywhere. No count goes beyond `most`.
    void repair(int most);

private:
    void changePremium(double difference);

    double _coins, _premium;
    std::map<std::string, int> _keys;
    std::vector<std::string> _receivedPurchases;   ///< the latest, by the store's ids
    std::map<std::string, double> _purchasedGems;  ///< that each of them brought
};

/// The current player's.
[[nodiscard]] Wallet& wallet();

}  // namespace vandrel
