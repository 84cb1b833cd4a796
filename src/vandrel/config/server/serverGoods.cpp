#include "vandrel/config/server/serverGoods.h"

#include "quarlo/device/System.h"
#include "vandrel/config/server/ConfigHelper.h"
#include "vandrel/config/server/ServerRow.h"
#include "vandrel/config/shop.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

/// Reads what products and packs have in common: the texts of their card, and whether they are sold.
template <class Goods>
void readCard(ServerRow& row, Goods& goods) {
    row.text("old_id", goods.oldId);
    row.text("description", goods.description);
    row.text("label_sale", goods.labelSale);
    row.text("label_saving", goods.labelSaving);
    row.isOn("enabled", goods.enabled);
}

std::vector<StoreProduct> readProducts(const Json& configuration) {
    std::vector<StoreProduct> products;
    const Json* platforms = pelk::findMember(configuration, "iap");
    if (!platforms) return products;
    const std::string platform = quarlo::system().getPlatformId() == "android" ? "android" : "ios";
    forEachRow(*platforms, platform, [&](ServerRow& row) {
        StoreProduct product{.id = row.id()};
        readCard(row, product);
        row.text("type", product.type);
        row.text("name", product.texture);
        row.number("amount", product.amount, 0);
        if (row.apply()) products.push_back(std::move(product));
    });
    return products;
}

/// A boost's amount is "SECONDS;FACTOR".
void readBoost(ServerRow& row, ShopPack& pack) {
    const std::string amount = pelk::readText(row.fields(), "amount").value_or("");
    const std::vector<double> parts = ConfigHelper::numbersIn(amount);
    if (parts.size() != 2 || parts[0] <= 0 || parts[1] <= 1) return row.refuse("amount", "boosts nothing");
    pack.duration = parts[0];
    pack.boost = parts[1];
}

std::optional<PackType> packTypeOf(std::string_view name) {
    if (name == "coins") return PackType::coins;
    if (name == "stamina") return PackType::stamina;
    if (name == "boost") return PackType::boost;
    return std::nullopt;
}

std::vector<ShopPack> readPacks(const Json& configuration) {
    std::vector<ShopPack> packs;
    forEachRow(configuration, "packs", [&](ServerRow& row) {
        ShopPack pack{.id = row.id()};
        readCard(row, pack);
        row.text("texture", pack.texture);
        row.text("name", pack.name);
        row.number("price", pack.price, 0);
        row.kind("type", pack.type, packTypeOf);
        if (pelk::readText(row.fields(), "type") == "boost") {
            readBoost(row, pack);
        } else {
            row.number("amount", pack.amount, 0);
        }
        if (!row.apply()) return;
        if (pack.price <= 0) return row.refuse("price", "would give it away");
        if (pack.type == PackType::coins && pack.amount <= 0) return row.refuse("amount", "brings nothing");
        packs.push_back(std::move(pack));
    });
    return packs;
}

}  // namespace

void mergeGoods(const Json& configuration, ShopTables& shops) {
    shops.inapps = readProducts(configuration);
    shops.packs = readPacks(configuration);
}

}  // namespace vandrel
