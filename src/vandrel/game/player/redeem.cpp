#include "vandrel/game/player/redeem.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/packs.h"

#include <algorithm>
#include <string>

namespace vandrel {
namespace {

/// More than any code is worth.
constexpr double mostCoins = 1e7;
constexpr int mostStamina = 100;

/// Answers with a line for each reward.
std::string codeRedeemed(const pelk::Json& rewards) {
    std::string lines;
    const auto tell = [&lines](const quarlo::LocalizedString& text, double value) {
        lines += quarlo::format(text.get(), {{"value", value}}) + "\n";
    };
    if (const auto promised = pelk::readNumber(rewards, "coins")) {
        const double coins = std::clamp(*promised, 0.0, mostCoins);
        wallet().addCoins(coins);
        tell(quarlo::tr("REDEEM_RESULT_COINS", "${value} coins"), coins);
    }
    if (const auto promised = pelk::readInt(rewards, "stamina")) {
        const int stamina = std::clamp(*promised, 0, mostStamina);
        getPlayer().addStamina(stamina);
        tell(quarlo::tr("REDEEM_RESULT_STAMINA", "${value} slot(s) of stamina"), stamina);
    }
    // The code can't be used again, so its worth must not be lost.
    quarlo::events().fire(WorthSaving());
    return lines;
}

}  // namespace

void sendCode(const std::string& code) {
    getPlayer().noteTypedCode(code);
    gameClient().sendRedeemCode(code);
}

void hearCodeAnswer(const pelk::Json& reply) {
    const auto text = [&reply](const char* name) { return pelk::readText(reply, name).value_or(""); };
    if (reply["status"] != 1) {
        // Only a refusal has a reason.
        return quarlo::events().fire(CodeAnswered{false, reply["status"] == 0 ? text("error") : ""});
    }
    // The server answers as often as it is asked, and only to what was typed here.
    const std::string code = text("code");
    if (!getPlayer().mayRedeemCode(code)) {
        const quarlo::LocalizedString used =
            quarlo::tr("REDEEM_CODE_ERROR_USED", "You have used this code already.");
        return quarlo::events().fire(CodeAnswered{false, used.get()});
    }
    const pelk::Json rewards = pelk::parseJson(text("payload")).value_or(pelk::Json::object());
    // Typed again later, it brings all that it is worth.
    if (pelk::readInt(rewards, "stamina").value_or(0) > 0 && getPlayer().isStaminaFull())
        return quarlo::events().fire(CodeAnswered{false, describeFullStamina().get()});
    getPlayer().redeemCode(code);
    quarlo::events().fire(CodeAnswered{true, codeRedeemed(rewards)});
}

}  // namespace vandrel
