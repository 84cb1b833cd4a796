#pragma once

#include "vandrel/config/misc.h"

namespace vandrel {

// What things are worth. Every price tag, button and purchase asks these.

/// How much dearer coins are at a level: 1 at the lowest, 4 at the highest.
[[nodiscard]] double getCoinsRatioByLevel(int level, const MiscSettings& misc);
/// Whole gems for so many coins.
[[nodiscard]] double convertCoinsToPremium(double coins, int level, const MiscSettings& misc);
/// Gems for skipping so many seconds, not rounded. Long waits become cheaper by the hour.
[[nodiscard]] double convertTimeToPremium(double seconds, const MiscSettings& misc);
[[nodiscard]] double getCoinsRewardForLevelUp(int level, const MiscSettings& misc);

struct Stamina {
    int points = 0;
    double timer = 0;  ///< seconds towards the next point
};
[[nodiscard]] Stamina refilled(Stamina stamina, int maximum, double refillTime, double seconds);

}  // namespace vandrel
