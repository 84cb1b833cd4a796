#include "vandrel/achievements/GenericAchievementReward.h"

#include "vandrel/game/player/Wallet.h"

namespace vandrel {

GenericAchievementReward::GenericAchievementReward(const quarlo::Json& settings)
    : _coins(pelk::readNumber(settings, "coins").value_or(0)),
      _gems(pelk::readNumber(settings, "gems").value_or(0)) {}

void GenericAchievementReward::claim() {
    wallet().addCoins(_coins);
    wallet().addPremium(_gems);
}

}  // namespace vandrel
