#include "support/hours.h"
#include "vandrel/game/map/structures/funAndCoins.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(FunAndCoins, FunKeepsWhatItHasReached) {
    struct Case {
        const char* name;
        Fun fun;
        double change, decorations, after;
    };
    const Case cases[] = {
        {"a gain", {40, 100}, 10, 0, 50},
        {"no more than the building holds", {95, 100}, 20, 0, 100},
        {"a long night ends at the third that was reached", {60, 100}, -1800, 0, 100.0 / 3},
        {"and the next one changes nothing", {100.0 / 3, 100}, -1800, 0, 100.0 / 3},
        {"the first third is lost", {20, 100}, -1800, 0, 0},
        {"a full building stays full", {100, 100}, -1800, 0, 100},
        {"decorations keep some of it", {20, 100}, -1800, 12, 12},
        {"new decorations lift it", {0, 100}, 0, 13, 13},
        {"but never above full", {0, 100}, 0, 130, 100},
    };
    for (const Case& c : cases)
        EXPECT_DOUBLE_EQ(changedFun(c.fun, c.change, c.decorations, 3), c.after) << c.name;
}

TEST(FunAndCoins, FunFadesInWholeSecondsAfterAPause) {
    const Fun some{60, 100}, full{100, 100}, none{0, 100};
    struct Case {
        const char* name;
        Fun fun;
        double timer, elapsed, faded, left;
    };
    const Case cases[] = {
        {"half a second waits for the other half", some, 0, 0.5, 0, 0.5},
        {"the rest counts for the next time", some, 0.5, 2, 2, 0.5},
        {"not yet: the parade was here a moment ago", some, stickyTimer(30), 29, 0, 0},
        {"the thirtieth second is the first", some, stickyTimer(30), 30, 1, 0},
        {"an hour away", some, 0, hour, hour, 0},
        {"nothing to lose", none, 0, hour, 0, 0},
        {"full ones don't fade", full, 0, hour, 0, 0},
    };
    for (const Case& c : cases) {
        const Fading fading = fadeFun(c.fun, c.timer, c.elapsed);
        EXPECT_DOUBLE_EQ(fading.seconds, c.faded) << c.name;
        EXPECT_DOUBLE_EQ(fading.timer, c.left) << c.name;
    }
}

TEST(FunAndCoins, VenuesFillUpAndTellWhenTheyAreFull) {
    EXPECT_DOUBLE_EQ(filledCoins(0, 2000, 60, 1, 10), 10);
    EXPECT_DOUBLE_EQ(filledCoins(0, 2000, 60, 3, 10), 30);
    EXPECT_DOUBLE_EQ(filledCoins(1990, 2000, 60, 1, hour), 2000);
    EXPECT_DOUBLE_EQ(filledCoins(2500, 2000, 60, 1, hour), 2500) << "the server lowered the limit";

    struct Case {
        const char* name;
        double missing;  ///< coins, one a second
        Boost boost;
        double seconds;
    };
    const Case cases[] = {
        {"no boost", 150, {}, 150},
        {"one that has ended", 150, {2, -10}, 150},
        {"one that lasts", 150, {2, 100}, 75},
        {"one that ends before", 250, {2, 100}, 150},
        {"full", 0, {2, 100}, 0},
    };
    for (const Case& c : cases)
        EXPECT_EQ(secondsUntilFull(1000 - c.missing, 1000, 60, 1, c.boost), c.seconds) << c.name;
    EXPECT_EQ(secondsUntilFull(0, 0, 0, 1, {}), std::nullopt) << "grey venues never earn";
}

}  // namespace
}  // namespace vandrel
