#include "vandrel/game/player/redeem.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"

#include <string>

namespace vandrel {
namespace {

/// Answers with a line for each reward.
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
    quarlo::events().fire(GameEvents::WORTH_SAVING);
    return lines;
}

}  // namespace

void hearCodeAnswer(const pelk::Json& reply) {
    const auto text = [&reply](const char* name) { return pelk::readText(reply, name).value_or(""); };
    const bool isGood = reply["status"] == 1;
    quarlo::events().fire(
        CodeAnswered{isGood, isGood ? redeem(pelk::parseJson(text("payload")).value_or(pelk::Json::object()))
                                    : text("error")});
}

}  // namespace vandrel
