#include "pelk/time/calendar.h"

#include "support/TimeZone.h"

#include <gtest/gtest.h>

#include <limits>

namespace pelk {
namespace {

TEST(Calendar, FollowsTheDevicesTimeZone) {
    struct Case {
        const char* name;
        const char* zone;
        double time;
        LocalDay day;
        double offset;
    };
    const Case cases[] = {
        {"the last second of a leap year", "UTC0", 1735689599, {2024, 366}, 0},
        {"where the new year has begun", "CET-1CEST,M3.5.0,M10.5.0/3", 1735689599, {2025, 1}, 3600},
        {"summer time", "CET-1CEST,M3.5.0,M10.5.0/3", 1751364000, {2025, 182}, 7200},
        {"west of Greenwich", "EST5", 1735689600, {2024, 366}, -18000},
        {"no time at all", "UTC0", std::numeric_limits<double>::quiet_NaN(), {1970, 1}, 0},
        {"beyond every calendar", "UTC0", 1e300, {9999, 1}, 0},
    };
    for (const Case& c : cases) {
        const test::TimeZone zone(c.zone);
        EXPECT_EQ(localDay(c.time), c.day) << c.name;
        EXPECT_EQ(offsetFromUtc(c.time), c.offset) << c.name;
    }
}

}  // namespace
}  // namespace pelk
