#include "pelk/files/files.h"
#include "pelk/text/Font.h"
#include "pelk/text/TextBox.h"
#include "support/source.h"
#include "vandrel/config/readTables.h"

#include <gtest/gtest.h>

#include <memory>
#include <set>
#include <sstream>
#include <string>

namespace vandrel {
namespace {

/// The box that a drawn card has for a text.
std::unique_ptr<pelk::TextBox> readBox(const std::string& layout, const std::string& tag) {
    std::istringstream lines{pelk::files::read(test::source("art/ui/" + layout)).value_or("")};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words{line};
        std::string what, slot;
        double x = 0, y = 0, width = 0, height = 0, size = 0;
        if (!(words >> what >> slot >> x >> y >> width >> height >> size) || what != "text" || slot != tag)
            continue;
        constexpr double unitsPerPoint = 2;
        auto box = std::make_unique<pelk::TextBox>();
        box->setFont(std::make_shared<pelk::Font>("/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf", 32));
        box->setRect({0, 0, width, height});
        box->setTextSize(unitsPerPoint * size);
        return box;
    }
    return nullptr;
}

TEST(CardTexts, FitTheirCardsAtAReadableSize) {
    constexpr double readable = 0.85;
    struct Case {
        const char *layout, *tag;
        GameText StructureRecord::*text;
        bool isSold;  ///< in the shop; else it stands in the city and is upgraded
    };
    const Case cases[] = {
        {"popups/building_upgrade_item.layout", "POPUP_ITEM_NAME", &StructureRecord::name, false},
        {"popups/building_upgrade_item.layout", "POPUP_ITEM_DESCRIPTION", &StructureRecord::description,
         false},
        {"popups/popup_upgrade_item.layout", "POPUP_UPGRADE_ITEM_NAME", &StructureRecord::name, false},
        {"popups/popup_building.layout", "BUILDING_DESCRIPION", &StructureRecord::description, false},
        {"market/market_item.layout", "MARKET_ITEM_NAME", &StructureRecord::name, true},
        {"market/market_item.layout", "MARKET_ITEM_DESCRIPTION", &StructureRecord::description, true},
    };
    const GameTables tables = readTables();
    std::set<std::string> sold;
    for (const auto& [shelf, ids] : tables.shops.shop) sold.insert(ids.begin(), ids.end());
    for (const Case& c : cases) {
        const auto box = readBox(c.layout, c.tag);
        ASSERT_TRUE(box) << c.layout << " " << c.tag;
        box->setSmallestPart(readable);
        int texts = 0;
        for (const StructureRecord& record : tables.structures) {
            const std::string& text = (record.*c.text).english;
            const bool isBuilding =
                record.type == StructureType::building || record.type == StructureType::venue;
            if (!(c.isSold ? sold.contains(record.id) : isBuilding) || text.empty()) continue;
            ++texts;
            box->setString(text);
            EXPECT_LE(box->getStringSize().width, box->getRect().width()) << c.tag << ": " << text;
            EXPECT_LE(box->getStringSize().height, box->getRect().height()) << c.tag << ": " << text;
        }
        EXPECT_GT(texts, 0) << c.tag;
    }
}

}  // namespace
}  // namespace vandrel
