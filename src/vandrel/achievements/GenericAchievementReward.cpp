#include "vandrel/achievements/GenericAchievementReward.h"

#include "vandrel/game/player/Wallet.h"

namespace vandrel {

GenericAchievementReward::GenericAchievementReward(quarlo::PartSettings& settings)
    : _coins(settings.number("coins").value_or(0)), _gems(settings.number("gems").value_or(0)) {}

void GenericAchievementReward::claim() {
    wallet().addCoins(_coins);
    wallet().addPremium(_gems);
}

}  // namespace vandrel
