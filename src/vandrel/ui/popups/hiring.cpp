#include "vandrel/ui/popups/hiring.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/popups/UpgradeBuildersCapPopup.h"

#include <algorithm>
#include <optional>

namespace vandrel {
namespace {

using quarlo::format, quarlo::tr;

Message refusal(const quarlo::LocalizedString& title, const quarlo::LocalizedString& text,
                const quarlo::LocalizedString& button) {
    return {.title = title, .text = text, .buttons = {{.title = button, .skin = Message::Style::red}}};
}

std::optional<Message> whyNotHireBuilder() {
    const auto hired = static_cast<std::size_t>(crew().getBuilders().total);
    if (hired >= tables().player.buildersPrice.size()) {
        return refusal(tr("USER_CONTROLLER_NO_UPGRADES_TITLE", "Max builders"),
                       tr("USER_CONTROLLER_NO_UPGRADES_DESCRIPTION", "You reached maximum cap of builders!"),
                       tr("USER_CONTROLLER_NO_UPGRADES_OK", "OK :("));
    }
    // One builder ahead of the level can be had for gems.
    const auto& byLevel = tables().player.buildersByLevel;
    const auto allowsMore = [&](int builders) { return builders > static_cast<int>(hired); };
    const auto firstLevel = std::ranges::find_if(byLevel, allowsMore) - byLevel.begin() + 1;
    const auto next = std::min<std::ptrdiff_t>(playerLevel() + 1, std::ssize(byLevel));
    if (next > 0 && allowsMore(byLevel[static_cast<std::size_t>(next) - 1])) return std::nullopt;
    return refusal(tr("USER_CONTROLLER_LEVEL_TITLE", "Low level"),
                   format(tr("USER_CONTROLLER_LEVEL_DESCRIPTION",
                             "You need to reach level ${level} to upgrade builders cap."),
                          {{"level", firstLevel > std::ssize(byLevel) ? 0 : firstLevel}}),
                   tr("USER_CONTROLLER_LEVEL_OK", "OK :("));
}

}  // namespace

void openHiring() {
    if (const auto refusal = whyNotHireBuilder()) return screens().showMessage(*refusal);
    Screen::open<UpgradeBuildersCapPopup>();
}

}  // namespace vandrel
