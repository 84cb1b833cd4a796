#pragma once

namespace pelk {

inline constexpr double secondsInDay = 24 * 3600;

/// A day as the device's owner counts it.
struct LocalDay {
    int year = 0;
    /// The day of the year; the first of January is 1.
    int day = 0;

    friend constexpr bool operator==(LocalDay, LocalDay) = default;
};

/// The day in the device's time zone at a time in seconds since 1970, UTC; or one so many days later, however
/// long the days between them are.
[[nodiscard]] LocalDay localDay(double time, int daysLater = 0);
/// How many seconds the device's clock on the wall is ahead of UTC at that time, summer time included.
[[nodiscard]] double offsetFromUtc(double time);

}  // namespace pelk
