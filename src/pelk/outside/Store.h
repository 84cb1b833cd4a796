#pragma once

#include <functional>
#include <string>
#include <vector>

namespace pelk {

struct StoreProduct {
    std::string id;
    std::string name, description;
    /// The price as the player reads it, with the currency.
    std::string price;
    double floatPrice = 0;
    std::string currencyCode;
};

struct StoreTransaction {
    enum class State { purchased, failed, cancelled, restored, owned };

    State state = State::failed;
    std::string productId;
    std::string transactionId;
    /// What the game server verifies: the receipt, or the purchase record with its signature.
    std::string receipt;
    std::string signature;
};

/// The device's shop. A purchase stays open until it is finished, and is reported again at the next start
/// till then.
class Store {
public:
    virtual ~Store() = default;

    [[nodiscard]] virtual bool available() const = 0;
    virtual void requestProducts(const std::vector<std::string>& ids,
                                 std::function<void(bool ok, std::vector<StoreProduct>)> done) = 0;
    virtual void buy(const std::string& productId) = 0;
    virtual void finalize(const StoreTransaction& transaction) = 0;
    virtual void restore() = 0;
    /// Tells the service that knows which advertisement brought the player what was earned.
    virtual void reportAppsFlyer(const StoreProduct& sold) = 0;

    std::function<void(const StoreTransaction&)> onTransaction;
};

}  // namespace pelk
