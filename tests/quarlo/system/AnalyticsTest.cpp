/*
 * Plays the same series of analytics calls three times: before any start, after a start with an
 * empty id, and after one with a real id. The platform's outside is replaced by one that turns
 * calls into lines of text, so the whole exchange can be compared as a list. Only the third round
 * may leave a trace there.
 */
#include "quarlo/system/Analytics.h"

#include "quarlo/FrameworkTest.h"

namespace quarlo {
namespace {

using AnalyticsTest = FrameworkTest;

TEST_F(AnalyticsTest, CountsFromItsStartOnAndEachScreenOnce) {
    std::vector<std::string> told;
    platform.outside = pelk::desktopOutside([&told](const std::string& call) { told.push_back(call); });
    const auto play = [] {
        analytics().setScreen("Game");
        analytics().setScreen("Game");
        analytics().setScreen("Shop");
        analytics().setScreen("Game");
        analytics().setDimension(2, "500");
        analytics().setMetric(1, 7);
        analytics().send("Player", "LevelUp");
        analytics().send("Building", "Build", "lamp", 5);
        analytics().sendTimings("Level", 90, "first");
        analytics().setPurchaseCompleted({.transaction = "t1",
                                          .revenue = 5,
                                          .tax = 0.8,
                                          .shipping = 0.5,
                                          .currencyCode = "EUR",
                                          .name = "Gems",
                                          .sku = "gems_bag",
                                          .price = 2.5,
                                          .quantity = 2});
    };
    play();
    analytics().start("");
    // Still unheard, as the empty id starts nothing.
    play();
    EXPECT_EQ(told, std::vector<std::string>()) << "without an id nobody counts";
    EXPECT_TRUE(logged("analytics is not initialized"));

    analytics().start("UA-1");
    play();
    // Game is told once for the two calls in a row and again after Shop, since only a repeat of
    // the current screen is dropped. The rounds that nobody heard don't count either, or the first
    // Game would be missing here. Arguments left out of an event or a timing arrive as nil.
    EXPECT_EQ(told, std::vector<std::string>(
                        {"analytics.init UA-1", "analytics.screen Game", "analytics.screen Shop",
                         "analytics.screen Game", "analytics.dimension 2 500", "analytics.metric 1 7",
                         "analytics.event Player LevelUp nil", "analytics.event Building Build lamp 5",
                         "analytics.timing Level 90 first nil",
                         "analytics.purchase t1 5 0.8 0.5 EUR Gems gems_bag 2.5 2"}));
}

}  // namespace
}  // namespace quarlo
