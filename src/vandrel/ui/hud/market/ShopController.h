#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/ui/hud/market/ShopScrollAdapter.h"
#include "vandrel/ui/hud/market/TreasureShelf.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace vandrel {

/// The market's stall at the lower edge of the screen: four shelves, and cards that glide.
class ShopController : public quarlo::Window {
public:
    /// Saved with the player, so the numbers stay.
    enum class Tab { stands = 1, decorations, greenhouse, coins };
    using Finger = std::shared_ptr<quarlo::Touch>;
    explicit ShopController(const std::shared_ptr<pelk::Layer>& hudLayer);

    /// A structure that the player can pay for and that a builder can build. nullptr unless a finger has
    /// drawn its card out of the shop.
    using OnBuy = std::function<void(const std::string& id, const Finger& finger)>;
    void setOnBuyCallback(OnBuy callback) { _onBuy = std::move(callback); }
    void setOnCancelCallback(std::function<void()> callback) { _onCancel = std::move(callback); }

    /// Turns to a shelf, now or when the shop opens next. Without it the shop opens where the last purchase
    /// was made, or at the decorations.
    void setTab(Tab tab);
    /// Turns to the gems, also when the player stands further along on their shelf.
    void showGems();
    /// Another city comes, and with it what the server has changed: prices, for example.
    void renewCards();

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override {
        return _view->handleTouch(touch);
    }

private:
    void fill(Tab tab);
    void buy(const std::string& id, const Finger& finger = nullptr);
    void handOver(const std::string& id, const Finger& finger);

    OnBuy _onBuy;
    std::function<void()> _onCancel;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Scroll> _cards;
    std::shared_ptr<quarlo::Rig> _openTab;
    quarlo::Hold _cameraHold;
    std::shared_ptr<ShopScrollAdapter> _adapter;
    TreasureShelf _treasure;
    quarlo::GameLoop _treasureLoop;
    std::optional<Tab> _nextTab;
    Tab _tab = Tab::decorations;
};

}  // namespace vandrel
