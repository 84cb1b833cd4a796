/*
 * Checks how ${name} placeholders are filled, first in plain text and then in texts looked up by
 * key. A LocalizedString works out its text on demand from the current dictionary, so strings made
 * before a dictionary is loaded show its words afterwards.
 */
#include "quarlo/localization/Localization.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using LocalizationTest = FrameworkTest;

TEST_F(LocalizationTest, PlaceholdersAreFilledByName) {
    struct Case {
        const char* message;
        const char* text;
    };
    // Text that was put in is not searched again, so the ${level} inside Ann's name stays. An
    // unknown or unclosed placeholder stays as written too.
    const Case cases[] = {
        {"Level ${level}", "Level 3"},
        {"${level}${name}!", "3Ann${level}!"},
        {"${coins} coins", "${coins} coins"},
        {"$5 {level} ${level", "$5 {level} ${level"},
        {"${a{b}c}", "nested"},
        {"${name of ${level}", "${name of 3"},
    };
    const FormatValues values = {{"level", 3}, {"name", "Ann${level}"}, {"a{b}c", "nested"}};
    for (const Case& c : cases) EXPECT_EQ(format(c.message, values), c.text) << c.message;
}

TEST_F(LocalizationTest, TextsOnTheScreenFollowTheDictionary) {
    const LocalizedString title = tr("SHOP", "Shop");
    const LocalizedString price = format(tr("PRICE", "${amount} coins"), {{"amount", 1.5}});
    // The price goes in as a LocalizedString, not as finished text, so new words for PRICE reach
    // the offer through it.
    const LocalizedString offer = format(tr("OFFER", "Now: ${price}"), {{"price", price}});
    EXPECT_EQ(offer.get(), "Now: 1.5 coins");

    std::string shown;
    TextCallback callback = title.setCallback([&](const std::string& text) { shown = text; });
    localization().loadLocalization({{"en", {{"SHOP", "Market"}, {"PRICE", "${amount} thalers"}}}});
    EXPECT_EQ(shown, "Market");
    EXPECT_EQ(offer.get(), "Now: 1.5 thalers");
    EXPECT_EQ(tr("SHOP", "Another default").get(), "Market");

    // Giving up the handle ends the subscription, so the later dictionaries no longer reach shown.
    callback.reset();
    localization().loadLocalization({{"de", {{"SHOP", "Laden"}}}});
    localization().setLanguage({{"SHOP", "Store"}});
    EXPECT_EQ(shown, "Market") << "its screen is gone";
    EXPECT_EQ(title.get(), "Store");
}

TEST_F(LocalizationTest, OneMessageCanBeShownWithSeveralValues) {
    const LocalizedString message = tr("LEVEL", "Level ${level}");
    const LocalizedString first = format(message, {{"level", 1}});
    const LocalizedString second = format(message, {{"level", 2}});
    EXPECT_EQ(first.get(), "Level 1");
    EXPECT_EQ(second.get(), "Level 2");

    EXPECT_EQ(format(tr("", "Hello ${name}"), {{"name", "Ann"}}).get(), "Hello ${name}") << "without a key";

    // Formatting again replaces the earlier values instead of adding to them, so rank 3 is lost
    // once count 8 is given.
    const LocalizedString half = format(tr("RANK", "${rank} of ${count}"), {{"rank", 3}});
    EXPECT_EQ(format(half, {{"count", 8}}).get(), "${rank} of 8") << "only the last values count";
}

}  // namespace
}  // namespace quarlo
