#include "vandrel/game/VandrelInappController.h"

#include "pelk/Platform.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/Analytics.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/save/SyncController.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using State = pelk::StoreTransaction::State;

constinit const quarlo::Logger vandrelInappControllerLog(VandrelInappController::kClassName);

/// A store that hasn't answered by then has forgotten the order, and the player may try again.
constexpr double patienceForStore = 120;

pelk::Store& store() { return *pelk::platform().outside.store; }

const StoreProduct* findProduct(const std::string& id) {
    const std::vector<StoreProduct>& products = tables().shops.inapps;
    const auto product = std::ranges::find(products, id, &StoreProduct::id);
    return product == products.end() ? nullptr : &*product;
}

}  // namespace

VandrelInappController::VandrelInappController() {
    // Also when the store's own dialog has paused the app: what was bought there waits for its gems.
    quarlo::events().addEventHandler(*this, {GameController::EVENTS::StartedGameLoops});
    store().onTransaction = [this](const pelk::StoreTransaction& purchase) { hearStore(purchase); };
    gameClient().on(ServerEvents::LOGGEDIN, [this](const pelk::Json&) { start(); });
    gameClient().on(ServerEvents::IAP_VERIFIED, [this](const pelk::Json& verdict) { setVerified(verdict); });
}

VandrelInappController::~VandrelInappController() { store().onTransaction = nullptr; }

bool VandrelInappController::isOpen() const {
    return gameClient().isLoggedIn() && gameController().isRunning();
}

void VandrelInappController::handleEvent(const quarlo::Event& /*event*/) { start(); }

void VandrelInappController::start() {
    if (!isOpen() || !store().available()) return;
    _pause.reset();
    verify();
    refresh();
}

void VandrelInappController::refresh() {
    std::vector<std::string> ids;
    for (const StoreProduct& product : tables().shops.inapps) ids.push_back(product.id);
    store().requestProducts(ids, _whileAlive([this](bool isOk, const auto& products) {
                                if (!isOk) return;
                                _offers.clear();
                                for (const pelk::StoreProduct& product : products)
                                    _offers[product.id] = product;
                            }));
}

void VandrelInappController::restore() { store().restore(); }

std::optional<StoreOffer> VandrelInappController::getInapp(const StoreProduct& product) const {
    const auto offer = _offers.find(product.id);
    if (!product.enabled || offer == _offers.end()) return std::nullopt;
    const auto old = _offers.find(product.oldId);
    return StoreOffer{.name = offer->second.name,
                      .description = offer->second.description,
                      .price = offer->second.price,
                      .oldPrice = old == _offers.end() ? "" : old->second.price};
}

// A purchase

void VandrelInappController::buyItem(const std::string& id, std::function<void()> onEnd) {
    const StoreProduct* product = findProduct(id);
    if (!product || !getInapp(*product)) {
        vandrelInappControllerLog.error("No buy element!", id);
        return onEnd();
    }
    Order& order = _orders[id];
    order.onEnd.push_back(std::move(onEnd));
    // While the store is slow, an impatient finger would buy the same thing again.
    if (order.onEnd.size() > 1) return;
    order.patience = pelk::performAfterDelay(patienceForStore, [this, id] { end(id); });
    store().buy(id);
}

void VandrelInappController::hearStore(const pelk::StoreTransaction& purchase) {
    if (purchase.state == State::restored) return;
    if (purchase.state == State::purchased || purchase.state == State::owned) {
        const bool isNew = _purchases.insert_or_assign(purchase.transactionId, purchase).second;
        if (isNew) verify();
        return;
    }
    vandrelInappControllerLog.error("purchase error!", purchase.productId);
    if (!purchase.transactionId.empty()) store().finalize(purchase);
    end(purchase.productId);
}

/// Until all are paid out: a verdict may get lost, and a server that has stumbled gives none.
void VandrelInappController::verify() {
    if (_purchases.empty() || !isOpen()) return;
    for (const auto& [id, purchase] : _purchases) {
        gameClient().sendInappVerificationRequest({.productId = purchase.productId,
                                                   .transactionId = purchase.transactionId,
                                                   .receipt = purchase.receipt,
                                                   .signature = purchase.signature});
    }
    askAgainLater();
}

void VandrelInappController::askAgainLater() {
    _askingAgain = pelk::performAfterDelay(_pause.take(), [this] { verify(); });
}

void VandrelInappController::setVerified(const pelk::Json& verdict) {
    vandrelInappControllerLog.info("Iap Verification", verdict);
    const std::string id = pelk::readText(verdict, "transaction_id").value_or("");
    const auto found = _purchases.find(id);
    // Two answers to one purchase bring its gems once.
    if (found == _purchases.end())
        return vandrelInappControllerLog.warn("Nobody waits for this transaction:", id);
    // The player may be choosing between two cities: the purchase is verified again for the one that stays.
    if (!isOpen()) return;

    const pelk::StoreTransaction purchase = found->second;
    const bool isConfirmed = pelk::readBool(verdict, "success").value_or(false) &&
                             pelk::readText(verdict, "product_id") == purchase.productId;
    if (!isConfirmed) {
        vandrelInappControllerLog.error("Something went terribly wrong with transaction", id, verdict);
        if (pelk::readBool(verdict, "permanentError").value_or(false)) {
            _purchases.erase(found);
            store().finalize(purchase);
        }
        return end(purchase.productId);
    }
    // What was taken out of the shop meanwhile has been paid for all the same.
    const StoreProduct* product = findProduct(purchase.productId);
    if (product && product->amount > 0) {
        _purchases.erase(found);
        _pause.reset();
        askAgainLater();
        payOut(purchase, product->amount);
    } else {
        vandrelInappControllerLog.error("No success element!", purchase.productId, id);
    }
    end(purchase.productId);
}

void VandrelInappController::payOut(const pelk::StoreTransaction& purchase, double gems) {
    if (wallet().receivePurchase(purchase.transactionId, gems)) {
        sendByConfig("perform_iap", gems, purchase.productId);
        const auto offer = _offers.find(purchase.productId);
        if (offer != _offers.end()) {
            const pelk::StoreProduct& paid = offer->second;
            vandrelInappControllerLog.info("Reporting to AppsFlyer", paid.id);
            store().reportAppsFlyer(paid);
            quarlo::analytics().setPurchaseCompleted({.transaction = purchase.transactionId,
                                                      .revenue = paid.floatPrice,
                                                      .currencyCode = paid.currencyCode,
                                                      .name = paid.id,
                                                      .sku = paid.id,
                                                      .price = paid.floatPrice});
        }
    }
    // Until the gems are safe the store has to remember the purchase: the player may yet choose the server's
    // copy of the city, which lacks them.
    getSyncController().afterSending([purchase, owner = std::weak_ptr(gameController().getPlayer())] {
        if (owner.lock() == gameController().getPlayer()) store().finalize(purchase);
    });
    getSyncController().save();
}

void VandrelInappController::end(const std::string& productId) {
    const auto ended = _orders.extract(productId);
    if (ended.empty()) return;
    for (const auto& onEnd : ended.mapped().onEnd) onEnd();
}

}  // namespace vandrel
