#include "vandrel/config/shop.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static bool readValue(const Json& value, Currency& target) {
    const auto currency = value.is_string() ? currencyOf(value.get<std::string>()) : std::nullopt;
    target = currency.value_or(target);
    return currency.has_value();
}

static void readFields(TableRow& row, DailyReward& reward) {
    row.require({{"currency", reward.currency}, {"amount", reward.amount}});
}

/// The screen brings the tabs; the table fills them.
struct Shelves {
    std::vector<const char*> tabs;
    std::map<std::string, std::vector<std::string>>& goods;
};
static void readFields(TableRow& row, Shelves& shelves) {
    for (const char* tab : shelves.tabs) row.require(tab, shelves.goods[tab]);
}

static void readFields(TableRow& row, ShopTables& shops) {
    Shelves market{{"stands", "decorations", "greenhouse"}, shops.shop};
    Shelves floats{{"people", "rides", "floats"}, shops.flotillaShop};
    row.require({{"shop", market}, {"flotilla_shop", floats}, {"daily_rewards", shops.dailyRewards}});
}

ShopTables loadShops(TableFolder& tables, const Catalogue<FloatRecord>& floats) {
    auto shops = tables.readSettings<ShopTables>("shop.json");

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
