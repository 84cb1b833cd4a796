#include "vandrel/game/player/redeem.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/Game.h"

namespace vandrel {

std::string redeem(const pelk::Json& rewards) {
    std::string lines;
    const auto tell = [&lines](const quarlo::LocalizedString& text, double value) {
        lines += quarlo::format(text.get(), {{"value", value}}) + "\n";
    };
    if (const auto coins = pelk::readNumber(rewards, "coins")) {
        player().addCoins(*coins);
        tell(quarlo::tr("REDEEM_RESULT_COINS", "${value} coins"), *coins);
    }
    if (const auto stamina = pelk::readInt(rewards, "stamina")) {
        player().addStamina(*stamina);
        tell(quarlo::tr("REDEEM_RESULT_STAMINA", "${value} slot(s) of stamina"), *stamina);
    }
    // The code can't be used again, so its worth must not be lost.
    syncController().save();
    return lines;
}

}  // namespace vandrel
