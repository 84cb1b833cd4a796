#pragma once

#include "vandrel/game/map/structures/Building.h"

#include <memory>
#include <optional>

namespace vandrel {

class CoinBubble;

/// A building that earns: it fills with coins until somebody collects them.
class Venue : public Building {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Venue";
    static constexpr const char* SELECT_SOUND = "select_venue";
    static constexpr const char* HARVEST_SOUND = "collect_coins";
    struct EVENTS {
        static constexpr const char* CoinHarvest = "coinHarvest";
        /// Fired as well when occupied residences raise what the venue earns.
        static constexpr const char* InfluencedCoinHarvest = "influencedCoinHarvest";
    };

    Venue(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer);
    ~Venue() override;

    [[nodiscard]] bool canCollect() const { return getRecord().canCollect; }
    [[nodiscard]] double getCoins() const { return _coins; }
    [[nodiscard]] double getCoinsPerMinute() const { return getRecord().coinsPerMinute; }
    [[nodiscard]] double getMaxCoins() const { return getRecord().maxCoins; }
    /// By how much the occupied residences around multiply its coins per minute.
    [[nodiscard]] double getYieldMultiplier() const;
    /// Coins per minute once all its main upgrades are done.
    [[nodiscard]] double getFinalUpgradeYield() const;
    /// Seconds until it is full; nothing for a venue that never earns.
    [[nodiscard]] std::optional<double> timeTillFillup() const;
    void fill() { _coins = getMaxCoins(); }
    /// Pays the whole coins that it holds; a fraction stays.
    void harvestCoins();

    void onSelected(Quiet quiet = Quiet::no) override;
    void onMapRemoval() override;
    void update(double seconds) override;
    void setPriority(double priority) override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

protected:
    [[nodiscard]] const char* getSelectSound() const override { return SELECT_SOUND; }
    void colorInfluencedBuildings(bool /*marked*/) override {}

private:
    /// Enough to be worth a bubble.
    [[nodiscard]] bool isWorthCollecting() const;
    void updateCoinBubble();
    void showHarvest(double coins);

    double _coins = 0;
    std::shared_ptr<CoinBubble> _coinBubble;
};

}  // namespace vandrel
