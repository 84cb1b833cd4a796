#include "pelk/time/calendar.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace pelk {
namespace {

/// Times come from saves and servers, so they may be anything.
std::tm localTime(double time) {
    constexpr double year9999 = 253370764800;
    const auto seconds = static_cast<std::time_t>(std::isfinite(time) ? std::clamp(time, 0.0, year9999) : 0);
    std::tm local{};
    ::localtime_r(&seconds, &local);
    return local;
}

}  // namespace

LocalDay localDay(double time, int daysLater) {
    std::tm local = localTime(time);
    if (daysLater != 0) {
        local.tm_mday += daysLater;
        local.tm_hour = 12;  // every day has a noon
        local.tm_isdst = -1;
        (void)std::mktime(&local);
    }
    return {local.tm_year + 1900, local.tm_yday + 1};
}

double offsetFromUtc(double time) { return static_cast<double>(localTime(time).tm_gmtoff); }

}  // namespace pelk
