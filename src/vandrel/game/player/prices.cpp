#include "vandrel/game/player/prices.h"

#include "quarlo/localization/amounts.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

double getCoinsRatioByLevel(int level, const MiscSettings& misc) {
    const double reached = std::clamp<double>(level, misc.ctpMinLevel, misc.ctpMaxLevel) - misc.ctpMinLevel;
    const double perLevel = (misc.ctpTopLevelCost - misc.ctpInitCost) / (misc.ctpMaxLevel - misc.ctpMinLevel);
    return quarlo::rounded(perLevel * reached + misc.ctpInitCost) / misc.ctpInitCost;
}

double convertCoinsToPremium(double coins, int level, const MiscSettings& misc) {
    return std::ceil(coins / (getCoinsRatioByLevel(level, misc) * misc.premiumToCoins));
}

double convertTimeToPremium(double seconds, const MiscSettings& misc) {
    constexpr double discountSpan = 5 * 3600;
    // Whatever the server says, rushing costs no more than anybody could have.
    constexpr double most = 1e6;
    const double k = misc.ttpMultiplierConstant;
    const double price = k * seconds / misc.ttpMinBuildingTime / (k + seconds / discountSpan);
    return std::isfinite(price) ? std::clamp(price, 0.0, most) : most;
}

double getCoinsRewardForLevelUp(int level, const MiscSettings& misc) {
    const double hundreds = std::floor(9 + std::pow(level, misc.levelupCoinsExponent) + 0.5);
    return std::min(hundreds * 100, misc.levelupCoinsMax);
}

Stamina refilled(Stamina stamina, int maximum, double refillTime, double seconds) {
    if (stamina.points >= maximum) return {stamina.points, 0};
    const double waited = stamina.timer + seconds;
    const double gained = std::floor(waited / refillTime);
    if (stamina.points + gained >= maximum) return {maximum, 0};
    return {stamina.points + static_cast<int>(gained), waited - gained * refillTime};
}

}  // namespace vandrel
