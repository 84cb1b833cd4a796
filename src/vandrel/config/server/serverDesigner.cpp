#include "vandrel/config/server/serverDesigner.h"

#include "vandrel/config/avatar.h"
#include "vandrel/config/server/ServerRow.h"

#include <utility>

namespace vandrel {
namespace {

using Prices = std::map<std::string, DesignerTables::Price>;

Prices readPrices(const pelk::Json& configuration, const Prices& before) {
    Prices prices;
    forEachRow(configuration, "designer_parts", [&](ServerRow& row) {
        DesignerTables::Price price;
        row.number("price", price.price, 0);
        row.kind("currency", price.currency, currencyOf);
        if (row.apply()) {
            prices[row.id()] = price;
        } else if (const auto former = before.find(row.id()); former != before.end()) {
            // A part without a price is free, so a bad one leaves the price of before.
            prices.insert(*former);
        }
    });
    return prices;
}

void mergeOrder(ServerRow& row, DesignerTables& designer) {
    DesignerTables::IdList items, order;
    std::string female, male, other;
    row.ids("items", items);
    row.ids("order", order);
    row.text("female", female);
    row.text("male", male);
    row.text("other", other);
    if (!row.apply() || row.id().empty() || items.empty()) return;

    const std::pair<const char*, const std::string&> firstClothes[] = {
        {"female", female}, {"male", male}, {"their", other}};
    for (const auto& [gender, worn] : firstClothes) {
        const auto set = designer.sets.find(gender);
        if (set == designer.sets.end()) continue;
        for (std::size_t i = 0; i < order.size(); ++i) {
            if (order[i] == worn) set->second[row.id()] = static_cast<int>(i) + 1;
        }
    }
    designer.allParts[row.id()] = std::move(items);
    designer.thumbnails[row.id()] = std::move(order);
}

}  // namespace

void mergeClothes(const pelk::Json& configuration, DesignerTables& designer) {
    designer.prices = readPrices(configuration, designer.prices);
    forEachRow(configuration, "designer_parts_order", [&](ServerRow& row) { mergeOrder(row, designer); });
}

}  // namespace vandrel
