#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/WhileAlive.h"
#include "pelk/outside/Store.h"
#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "vandrel/config/shop.h"
#include "vandrel/game/base/GrowingPause.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// What the platform's store says of a product.
struct StoreOffer {
    std::string name, description, price;
    std::string oldPrice;  ///< before it was reduced; else empty
};

/// Gems for money.
///
/// What the store has sold goes to the game server, and only its word brings gems. They come exactly once,
/// whenever the app may end: the store reports a purchase until it is finished, which waits until the gems
/// are saved, and the save knows which purchases it holds.
class VandrelInappController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.VandrelInappController";

    VandrelInappController();
    ~VandrelInappController();

    /// Nothing for what isn't sold here and now.
    [[nodiscard]] std::optional<StoreOffer> getInapp(const StoreProduct& product) const;
    /// Opens the store's own dialog. While a product's order is under way, a second one for it only waits for
    /// its end. `onEnd` hears when the gems are there, or that there won't be any.
    void buyItem(const std::string& id, std::function<void()> onEnd);

    /// Asks the store what it says of the products now.
    void refresh();
    /// Asks the store for what was bought before. Gems are spent by then, so nothing comes of it but log
    /// lines.
    void restore();

    void handleEvent(const quarlo::Event& event) override;

private:
    /// Whether gems could be paid out now: logged in, and the city lives.
    [[nodiscard]] bool isOpen() const;
    void start();
    void hearStore(const pelk::StoreTransaction& purchase);
    void verify();
    void askAgainLater();
    void setVerified(const pelk::Json& verdict);
    void payOut(const pelk::StoreTransaction& purchase, double gems);
    void end(const std::string& productId);

    std::map<std::string, pelk::StoreProduct> _offers;         ///< by their ids
    std::map<std::string, pelk::StoreTransaction> _purchases;  ///< not yet paid out, by their ids
    GrowingPause _pause{20};  ///< until the server is asked for the rest again
    pelk::Timer _askingAgain;
    struct Order {
        std::vector<std::function<void()>> onEnd;
        pelk::Timer patience;
    };
    std::map<std::string, Order> _orders;  ///< under way, by the product
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] VandrelInappController& getInappController();

}  // namespace vandrel
