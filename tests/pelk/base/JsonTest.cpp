#include "pelk/base/Json.h"

#include <gtest/gtest.h>

#include <limits>

namespace pelk {
namespace {

TEST(Json, AWrongTypeCountsAsMissing) {
    const Json row =
        *parseJson(R"({"count": 3, "half": 2.5, "far": 9e15, "text": "12", "none": null, "on": true})");

    EXPECT_EQ(readInt(row, "count"), 3);
    EXPECT_EQ(readNumber(row, "half"), 2.5);
    EXPECT_EQ(readBool(row, "on"), true);
    EXPECT_EQ(readText(row, "text"), "12");
    EXPECT_EQ(asNumber(row["text"], NumericText::accept), 12);

    for (const char* key : {"text", "none", "on", "absent"}) {
        EXPECT_EQ(readNumber(row, key), std::nullopt) << key;
    }
    for (const char* key : {"half", "far"}) EXPECT_EQ(readInt(row, key), std::nullopt) << key;
    EXPECT_EQ(asNumber(Json(std::numeric_limits<double>::infinity())), std::nullopt);
    EXPECT_EQ(readText(Json(5), "text"), std::nullopt) << "a number has no members";
}

TEST(Json, TakesNoTextThatWouldExhaustTheStack) {
    const auto nested = [](int levels) { return std::string(levels, '[') + std::string(levels, ']'); };
    EXPECT_TRUE(parseJson(nested(200)));
    EXPECT_FALSE(parseJson(nested(1'000'000)));
    EXPECT_TRUE(parseJson(R"({"chat": "\"\\)" + std::string(1000, '[') + "\"}")) << "texts may hold anything";
}

}  // namespace
}  // namespace pelk
