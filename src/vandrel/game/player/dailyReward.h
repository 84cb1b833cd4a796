#pragma once

#include "vandrel/game/player/Player.h"

#include <optional>

namespace vandrel {

// The calendar of prizes: one for each day in a row on which the player comes. Only the server knows what
// time it is; the device's time zone says when a day begins.

/// Places in the calendar. Who has claimed the last one gets it again the next day.
inline constexpr int daysInCalendar = 15;

/// Lets the player claim what is due; false when nothing is.
bool offerDailyReward(double serverTime);

/// The place in the calendar, counted from 1; nothing when that day's prize was claimed.
[[nodiscard]] std::optional<int> dueReward(const Player::DailyReward& last, double serverTime);

[[nodiscard]] Player::Day dayOf(double time, int daysLater = 0);

}  // namespace vandrel
