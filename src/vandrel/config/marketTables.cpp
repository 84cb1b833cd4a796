#include "vandrel/config/marketTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/floatTables.h"

#include <string>

namespace vandrel {

ShopTables loadShops(TableFolder& tables, const Catalogue<FloatRecord>& floats) {
    ShopTables shops;
    tables.readSettings("shop.json", [&](TableRow& row) {
        row.require("shop", shops.shop);
        row.require("flotilla_shop", shops.flotillaShop);
        row.readRows("daily_rewards", [&](TableRow& entry) {
            DailyReward& reward = shops.dailyRewards.emplace_back();
            entry.require("currency", reward.currency);
            entry.require("amount", reward.amount);
        });
    });

    // The file names families; the shop shows each of their steps.
    for (auto& [tab, ids] : shops.flotillaShop) {
        std::vector<std::string> steps;
        for (const std::string& family : ids) {
            const std::vector<std::string> ofFamily = floatFamily(floats, family + "_1");
            steps.insert(steps.end(), ofFamily.begin(), ofFamily.end());
        }
        ids = std::move(steps);
    }
    return shops;
}

}  // namespace vandrel
