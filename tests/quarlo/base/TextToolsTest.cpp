#include "quarlo/FrameworkTest.h"
#include "quarlo/base/hexToRgb.h"
#include "quarlo/base/merge.h"
#include "quarlo/base/numbers.h"
#include "quarlo/base/strings.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/localization/durations.h"

namespace quarlo {
namespace {

using pelk::Json;

using TextToolsTest = FrameworkTest;

TEST_F(TextToolsTest, Durations) {
    struct Case {
        double seconds;
        const char *shortText, *longText, *clock;
    };
    const Case cases[] = {
        {-5, "0s", "-5 second(s) ago", "00:00:00"},   {59.9, "59s", "59 second(s) ago", "00:00:59"},
        {60, "1m", "60 second(s) ago", "00:01:00"},   {60.5, "1m 0s", "1 minute(s) ago", "00:01:00"},
        {3600, "1h", "60 minute(s) ago", "01:00:00"}, {3661, "1h 1m", "1 hour(s) ago", "01:01:01"},
        {90000, "1d 1h", "1 day(s) ago", "25:00:00"}, {2592001, "30d 0h", "1 month(s) ago", "720:00:01"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(shortTime(c.seconds), c.shortText) << c.seconds;
        EXPECT_EQ(longTime(c.seconds).get(), c.longText) << c.seconds;
        EXPECT_EQ(simpleTime(c.seconds, LargestUnit::hours), c.clock) << c.seconds;
    }
    EXPECT_EQ(simpleTime(3725, LargestUnit::minutes), "62:05");
    EXPECT_EQ(simpleTime(5, LargestUnit::seconds), "05");
}

TEST_F(TextToolsTest, EndsAndAnswers) {
    struct Case {
        const char *text, *left, *right, *both;
    };
    const Case cases[] = {{" \t two words \r\n", "two words \r\n", " \t two words", "two words"},
                          {"   ", "", "", ""},
                          {"", "", "", ""}};
    for (const Case& c : cases) {
        EXPECT_EQ(trimLeft(c.text), c.left);
        EXPECT_EQ(trimRight(c.text), c.right);
        EXPECT_EQ(trim(c.text), c.both);
    }
    EXPECT_EQ(orString("", "Vroom"), "Vroom");
    EXPECT_EQ(orString("Beep", "Vroom"), "Beep");
    EXPECT_EQ(toboolean("true"), true);
    EXPECT_EQ(toboolean("false"), false);
    EXPECT_EQ(toboolean("True"), std::nullopt);
}

TEST_F(TextToolsTest, NumbersNearTheirTarget) {
    EXPECT_EQ(sign(-0.1) + sign(0) * 10 + sign(7) * 100, 99);
    EXPECT_EQ(approach(1, 5, 3), 4);
    EXPECT_EQ(approach(1, 5, -30), 5);
    EXPECT_EQ(approach(5, 1, 3), 2);
    EXPECT_EQ(approach(5, 5, 3), 5);
    std::vector<int> newest = {1, 2};
    for (const int value : {3, 4}) insertAndShift(newest, 3, value);
    EXPECT_EQ(newest, (std::vector<int>{2, 3, 4}));
}

TEST_F(TextToolsTest, Amounts) {
    struct Case {
        double amount;
        ShortenFrom from;
        const char* text;
    };
    const Case cases[] = {
        {999.9, {}, "999"},
        {1000, {}, "1K"},
        {12345, {}, "12.3K"},
        {999950, {}, "1000K"},
        {1.5e6, {}, "1.5M"},
        {99999, {.thousands = 100}, "99999"},
        {1.5e5, {.thousands = 100}, "150K"},
    };
    for (const Case& c : cases) EXPECT_EQ(roundToMillion(c.amount, c.from).get(), c.text) << c.amount;

    for (const auto& [plain, grouped] : std::map<std::string, std::string>{
             {"999", "999"}, {"1234567", "1,234,567"}, {"-1234.5678", "-1,234.5678"}, {"-123", "-123"}}) {
        EXPECT_EQ(commaValue(plain), grouped);
    }
    EXPECT_EQ(rounded(-2.5), -2);
}

TEST_F(TextToolsTest, Pieces) {
    EXPECT_EQ(trim("  two words \n"), "two words");
    EXPECT_EQ(trim("   "), "");
    EXPECT_EQ(explode("a;;b;", ";"), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(explodeAtSpaces("one \t two "), (std::vector<std::string>{"one", "two", ""}));
    EXPECT_TRUE(compareIgnoreCase("iPad", "IPAD"));
    EXPECT_EQ(pad(7, 2), "07");
    EXPECT_EQ(pad(123, 2), "123");
}

TEST_F(TextToolsTest, ColoursAreMultipliedByTheirOpacity) {
    EXPECT_EQ(hexToRgb("ff0033"), (pelk::Color{1, 0, 0.2f, 1}));
    EXPECT_EQ(hexToRgb("ffffff00"), (pelk::Color{0, 0, 0, 0}));
    for (const char* wrong : {"", "fff", "#ff0033", "gg0000", "ff00334"})
        EXPECT_FALSE(hexToRgb(wrong)) << wrong;
}

TEST_F(TextToolsTest, TablesAreMergedInDepth) {
    const Json base = {{"a", {{"x", 1}, {"y", 2}}}, {"list", {1, 2, 3}}, {"kept", true}};
    const Json changes = {{"a", {{"y", 5}}}, {"list", Json::array({9})}, {"new", "n"}};
    const Json expected = {{"a", {{"x", 1}, {"y", 5}}}, {"list", {9, 2, 3}}, {"kept", true}, {"new", "n"}};
    EXPECT_EQ(merge(base, changes), expected);
}

}  // namespace
}  // namespace quarlo
