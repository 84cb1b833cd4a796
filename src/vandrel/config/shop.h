#pragma once

#include "vandrel/config/floats.h"
#include "vandrel/config/reading/Currency.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

struct DailyReward {
    Currency currency = Currency::coins;
    int amount = 0;
};

/// What the platform's store sells for money.
struct StoreProduct {
    std::string id, oldId, type, texture, description, labelSale, labelSaving;
    double amount = 0;  ///< gems
    bool enabled = false;
};

enum class PackType { coins, stamina, boost };

/// What the market sells for gems.
struct ShopPack {
    std::string id, oldId;
    PackType type = PackType::coins;
    std::string texture, name, description, labelSale, labelSaving;
    double price = 0;
    double amount = 0;
    double duration = 0;  ///< of a boost, in seconds
    double boost = 0;     ///< its factor on the venues' coins
    bool enabled = false;
};

struct ShopTables {
    /// Structures by the market's tab, in the order of the cards.
    std::map<std::string, std::vector<std::string>> shop;
    /// Floats by the tab of their shop, each family with all its steps.
    std::map<std::string, std::vector<std::string>> flotillaShop;
    std::vector<DailyReward> dailyRewards;  ///< from day 1 on

    // What is sold for money and gems; only the server tells it.
    std::vector<StoreProduct> inapps;
    std::vector<ShopPack> packs;
};

/// The shelves of floats name families in the file; here they hold each of their steps.
[[nodiscard]] ShopTables loadShops(TableFolder& tables, const Catalogue<FloatRecord>& floats);

}  // namespace vandrel
