#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <string>
#include <vector>

namespace vandrel {

/// Something in the city that is worth coming back for.
struct Notice {
    std::string category;  ///< those of one kind that come close together become one notice
    int priority = 1000;   ///< the lowest number is told
    double time = 0;       ///< seconds from now
    std::string text;
    /// For several at once; `${...}` with the name in `count` says how many. Without it the text above.
    quarlo::LocalizedString severally{};
    std::string count{};
};

struct TimedText {
    std::string text;
    double seconds = 0;  ///< from now
};

/// At most one notice in each frame of time, the first not before `earliest`. The later ones keep its
/// distance from the begin of their frame.
[[nodiscard]] std::vector<TimedText> timetableOf(const std::vector<Notice>& notices, double frame,
                                                 double earliest);

}  // namespace vandrel
