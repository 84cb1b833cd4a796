#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <string>

namespace quarlo {

// All times are in seconds; what is below zero counts as zero, except in `longTime`.

/// "3 hour(s) ago"
[[nodiscard]] LocalizedString longTime(double seconds);

/// The time in one or two units: "59s", "1m 30s", "2h", "1d 5h".
[[nodiscard]] std::string shortTime(double seconds);

enum class LargestUnit { seconds, minutes, hours };
/// The time as on a clock: "01:02:05", "62:05" or "05".
[[nodiscard]] std::string simpleTime(double seconds, LargestUnit largest);

}  // namespace quarlo
