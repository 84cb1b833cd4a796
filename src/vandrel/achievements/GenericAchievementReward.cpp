#include "vandrel/achievements/GenericAchievementReward.h"

#include "vandrel/game/player/Player.h"

namespace vandrel {

GenericAchievementReward::GenericAchievementReward(const quarlo::Json& settings)
    : _coins(pelk::readNumber(settings, "coins").value_or(0)),
      _gems(pelk::readNumber(settings, "gems").value_or(0)) {}

void GenericAchievementReward::claim() {
    player().addCoins(_coins);
    player().addPremium(_gems);
}

}  // namespace vandrel
