/*
 * Measures the texts of the game tables in the text boxes that the layout files give their cards.
 * The collecting functions turn records into the words that a player reads, taking the
 * dictionary's before those of the table. The first test sets each of these texts into the box
 * that readBox makes from the layout and compares the sizes. The second one goes the other way and
 * looks for dictionary keys that belong to no structure.
 */
#include "pelk/base/Json.h"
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
#include <vector>

namespace vandrel {
namespace {

/// The box that a drawn card has for a text.
std::unique_ptr<pelk::TextBox> readBox(const std::string& layout, const std::string& tag) {
    // A file that can't be read counts as an empty one, so the result is null, as for a tag that
    // isn't there.
    std::istringstream lines{pelk::files::read(test::source("art/ui/" + layout)).value_or("")};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words{line};
        std::string what, slot;
        double x = 0, y = 0, width = 0, height = 0, size = 0;
        // A matching line holds the word text, the tag, x, y, width, height and size, in this
        // order. Lines that don't parse that way are passed over. x and y are read just to get at
        // what follows them.
        if (!(words >> what >> slot >> x >> y >> width >> height >> size) || what != "text" || slot != tag)
            continue;
        // The box is measured in units but the text size is in points: a size of 20 in the layout
        // becomes 40 here.
        constexpr double unitsPerPoint = 2;
        auto box = std::make_unique<pelk::TextBox>();
        box->setFont(std::make_shared<pelk::Font>("/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf", 32));
        box->setRect({0, 0, width, height});
        box->setTextSize(unitsPerPoint * size);
        return box;
    }
    return nullptr;
}

/// The words that replace those of the tables.
const pelk::Json& dictionary() {
    // Static, so the file is read and parsed once for all texts.
    static const pelk::Json texts = pelk::Json::parse(
        pelk::files::read(test::source("data/server/localizations.json")).value_or("{}"))["en"];
    return texts;
}

// Without an entry for the key the English words of the table are shown.
std::string asShown(const GameText& text) { return dictionary().value(text.key, text.english); }

using Texts = std::vector<std::string>;

/// Of the buildings in the city, which are upgraded.
Texts ofBuildings(const GameTables& tables, GameText StructureRecord::* text) {
    // The member pointer picks the name or the description, so one loop serves both.
    Texts texts;
    for (const StructureRecord& record : tables.structures) {
        if (record.type == StructureType::building || record.type == StructureType::venue)
            texts.push_back(asShown(record.*text));
    }
    return texts;
}

Texts ofShop(const GameTables& tables, GameText StructureRecord::* text) {
    Texts texts;
    for (const auto& [shelf, ids] : tables.shops.shop) {
        // The id is looked up and used at once, so whatever a shelf lists must be among the
        // structures.
        for (const std::string& id : ids) texts.push_back(asShown(tables.structures.find(id)->*text));
    }
    return texts;
}

Texts ofFloats(const GameTables& tables, GameText FloatRecord::* text) {
    Texts texts;
    for (const FloatRecord& record : tables.floats) texts.push_back(asShown(record.*text));
    return texts;
}

Texts ofQuests(const GameTables& tables) {
    Texts texts;
    for (const QuestRow& quest : tables.quests.quests) {
        // The levels of a quest have descriptions of their own, and each is measured.
        for (const QuestLevelRow& level : quest.levels) texts.push_back(asShown(level.description));
    }
    return texts;
}

Texts ofStories(const GameTables& tables, GameText Chapter::* text) {
    Texts texts;
    for (const Chapter& chapter : tables.book.chapters) texts.push_back(asShown(chapter.*text));
    return texts;
}

TEST(CardTexts, FitTheirCardsAtAReadableSize) {
    // A text may have to shrink to 0.85 of its size, from 40 units to 34 for example. With 1 it
    // must fit as the layout has it.
    constexpr double readable = 0.85, small = 1;  // of the size that the layout gives
    const GameTables tables = readTables();
    const std::string floats = "parade/flotilla_management/your_flotilla/flotilla_shop_item.layout";
    struct Case {
        std::string layout, tag;
        Texts texts;
        double smallest = readable;
    };
    // A case without a fourth value takes readable as its smallest size.
    const Case cases[] = {
        {"popups/building_upgrade_item.layout", "POPUP_ITEM_NAME",
         ofBuildings(tables, &StructureRecord::name)},
        {"popups/building_upgrade_item.layout", "POPUP_ITEM_DESCRIPTION",
         ofBuildings(tables, &StructureRecord::description)},
        {"popups/popup_upgrade_item.layout", "POPUP_UPGRADE_ITEM_NAME",
         ofBuildings(tables, &StructureRecord::name)},
        {"popups/popup_building.layout", "BUILDING_DESCRIPION",
         ofBuildings(tables, &StructureRecord::description)},
        {"market/market_item.layout", "MARKET_ITEM_NAME", ofShop(tables, &StructureRecord::name)},
        {"market/market_item.layout", "MARKET_ITEM_DESCRIPTION",
         ofShop(tables, &StructureRecord::description)},
        {floats, "FLOAT_SHOP_NAME", ofFloats(tables, &FloatRecord::name)},
        {floats, "FLOAT_SHOP_DESCRIPTION", ofFloats(tables, &FloatRecord::description)},
        {"popups/popup_quest_list_item.layout", "QUEST_AIM", ofQuests(tables), small},
        {"magazine/magazine_right.layout", "YOUR_OBJECTIVE_DESCRIPTION_2_3_LINES",
         ofStories(tables, &Chapter::missionObjective), 0.95},
        {"magazine/magazine_left.layout", "DESCRIPTION_4_LINES",
         ofStories(tables, &Chapter::missionDescription), small},
    };
    for (const Case& c : cases) {
        const auto box = readBox(c.layout, c.tag);
        // Stops here, as the box is used in the next line.
        ASSERT_TRUE(box) << c.layout << " " << c.tag;
        box->setTextSize(box->getTextSize() * c.smallest);
        // Without texts the loop below would check nothing and the case would pass.
        EXPECT_FALSE(c.texts.empty()) << c.tag;
        for (const std::string& text : c.texts) {
            // An underscore shows that a key has come through in place of words.
            EXPECT_EQ(text.find('_'), std::string::npos) << "an id is no text: " << text;
            box->setString(text);
            EXPECT_LE(box->getStringSize().width, box->getRect().width()) << c.tag << ": " << text;
            // A text that is broken into more lines can keep to the width and still be too high.
            EXPECT_LE(box->getStringSize().height, box->getRect().height()) << c.tag << ": " << text;
        }
    }
}

TEST(CardTexts, TheDictionaryNamesTextsThatThereAre) {
    // Just names and descriptions of structures are collected, so a dictionary entry for a float,
    // a quest or a chapter fails here.
    std::set<std::string> keys;
    for (const StructureRecord& record : readTables().structures) {
        keys.insert({record.name.key, record.description.key});
    }
    for (const auto& [key, text] : dictionary().items()) EXPECT_TRUE(keys.contains(key)) << key;
}

}  // namespace
}  // namespace vandrel
