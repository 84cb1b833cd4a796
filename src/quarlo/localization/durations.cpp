/*
 * Turns seconds into three kinds of text: a live "ago" text in one unit, a plain short text of at
 * most two neighbouring units, and the digits of a clock. Counts are cut down to whole units,
 * never rounded up.
 */
#include "quarlo/localization/durations.h"

#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

constexpr double minute = 60;
constexpr double hour = 60 * minute;
constexpr double day = 24 * hour;
constexpr double month = 30 * day;

struct Unit {
    double seconds;
    const char* placeholder;
    const char* key;
    const char* text;
};
// Must stay sorted from small to large: `shortTime` walks down from the end and takes the entry
// before the chosen one for the rest.
constexpr Unit shortUnits[] = {
    {1, "seconds", "SHORTTIME_SECONDS", "${seconds}s"},
    {minute, "minutes", "SHORTTIME_MINUTES", "${minutes}m"},
    {hour, "hours", "SHORTTIME_HOURS", "${hours}h"},
    {day, "days", "SHORTTIME_DAYS", "${days}d"},
};

std::string countOf(const Unit& unit, double seconds) {
    return format(trPlain(unit.key, unit.text), {{unit.placeholder, std::floor(seconds / unit.seconds)}});
}

LocalizedString ago(const LocalizedString& message, double count) {
    return format(message, {{"time", std::floor(count)}});
}

}  // namespace

LocalizedString longTime(double seconds) {
    // Each limit has to be exceeded, not just reached: 3600 seconds still give "60 minute(s) ago".
    if (seconds > month) return ago(tr("LONGTIME_MONTHS", "${time} month(s) ago"), seconds / month);
    if (seconds > day) return ago(tr("LONGTIME_DAYS", "${time} day(s) ago"), seconds / day);
    if (seconds > hour) return ago(tr("LONGTIME_HOURS", "${time} hour(s) ago"), seconds / hour);
    if (seconds > minute) return ago(tr("LONGTIME_MINUTES", "${time} minute(s) ago"), seconds / minute);
    return ago(tr("LONGTIME_SECONDS", "${time} second(s) ago"), seconds);
}

std::string shortTime(double seconds) {
    seconds = std::max(seconds, 0.0);
    const Unit* unit = std::end(shortUnits) - 1;
    while (unit != shortUnits && seconds < unit->seconds) --unit;

    // For 3725 seconds the unit is hours and the rest 125, which gives "1h 2m" with the default
    // texts; the last 5 seconds are dropped.
    const double rest = std::fmod(seconds, unit->seconds);
    const std::string whole = countOf(*unit, seconds);
    return unit == shortUnits || rest == 0 ? whole : whole + " " + countOf(*(unit - 1), rest);
}

std::string simpleTime(double seconds, LargestUnit largest) {
    const auto whole = static_cast<long long>(std::max(seconds, 0.0));
    const auto two = [](long long count) { return pad(static_cast<double>(count), 2); };
    switch (largest) {
        case LargestUnit::seconds:
            return two(whole);
        case LargestUnit::minutes:
            // Minutes don't wrap at 60 here, since no hours stand before them.
            return two(whole / 60) + ":" + two(whole % 60);
        case LargestUnit::hours:
            break;
    }
    // For 3725 the middle part is 62 % 60, so "02".
    return two(whole / 3600) + ":" + two(whole / 60 % 60) + ":" + two(whole % 60);
}

}  // namespace quarlo
