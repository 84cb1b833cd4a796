#include "pelk/time/calendar.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <limits>
#include <string>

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
    const char* const zone = std::getenv("TZ");
    const std::string before = zone ? zone : "";
    for (const Case& c : cases) {
        ::setenv("TZ", c.zone, 1);
        ::tzset();
        EXPECT_EQ(localDay(c.time), c.day) << c.name;
        EXPECT_EQ(offsetFromUtc(c.time), c.offset) << c.name;
    }
    zone ? ::setenv("TZ", before.c_str(), 1) : ::unsetenv("TZ");
    ::tzset();
}

}  // namespace
}  // namespace pelk
