#pragma once

#include "vandrel/ui/base/Screen.h"

#include <functional>

namespace vandrel {

/// The calendar of prizes. Today's is claimed, which is the only way out.
class DailyRewardPopup : public Screen {
public:
    /// `today`: a place in the calendar, counted from 1. `then` hears of the tap on it.
    DailyRewardPopup(int today, std::function<void()> then);
};

}  // namespace vandrel
