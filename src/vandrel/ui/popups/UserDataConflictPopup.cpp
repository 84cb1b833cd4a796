#include "vandrel/ui/popups/UserDataConflictPopup.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameClock.h"

#include <ctime>

namespace vandrel {

using namespace quarlo;

namespace {

LocalizedString levelText(const std::optional<int>& level) {
    if (!level) return "";
    return format(tr("POPUP_DATACONFLICT_LEVEL", "Level ${level}"), {{"level", *level}});
}

/// By the clock on the player's wall.
LocalizedString lastPlayed(double time, double timezone) {
    if (time <= 0) return "";
    const auto local = static_cast<std::time_t>(time + timezone);
    std::tm parts{};
    ::gmtime_r(&local, &parts);
    char date[32], clock[16];
    std::strftime(date, sizeof date, "%Y/%m/%d", &parts);
    std::strftime(clock, sizeof clock, "%H:%M:%S", &parts);
    return format(tr("POPUP_DATACONFLICT_TIME", "Last played:\n${date}\n${time}"),
                  {{"date", std::string(date)}, {"time", std::string(clock)}});
}

LocalizedString titleOf(const CityChoice& choice) {
    const auto title = choice.socialPopup
                           ? tr("POPUP_LOGIN_RELOGINSOCNET_TITLE_SOCIAL", "Your city on ${network}")
                           : tr("POPUP_LOGIN_RELOGINSOCNET_TITLE", "City on ${network}");
    return format(title, {{"network", tr("SOCIAL_NETWORK_DEFAULT", "Server")}});
}

RigHighlight choiceButton(const std::string& side) {
    return {.tappable = {side + "_clickable"},
            .highlight = {side + "_additive"},
            .zoom = {side + "_graphic", side + "_additive"},
            .sound = {"click"}};
}

RigSettings choicePanel(const CityChoice& choice) {
    const double timezone = gameClock().getTimezone();
    return {.file = "ui/popups/popup_data_conflict.json",
            .animations = {{"idle", "idle"}},
            .strings = {{"POPUP_TITLE", titleOf(choice)},
                        {"POPUP_TXT", tr("POPUP_LOGIN_FOUNDDATA_DESC",
                                         "We found your recent saved game on the server. Would you like to "
                                         "load it instead of current city?")},
                        {"LOCAL_LEVEL_X", levelText(choice.local.level)},
                        {"LOCAL_LAST_PLAYED", lastPlayed(choice.local.timestamp, timezone)},
                        {"SERVER_LEVEL_X", levelText(choice.stateSignature.level)},
                        {"SERVER_LAST_PLAYED", lastPlayed(choice.stateSignature.timestamp, timezone)},
                        {"BTN_LOCAL", tr("POPUP_LOGIN_FOUNDDATA_KEEP", "Keep Local")},
                        {"BTN_SERVER", tr("POPUP_LOGIN_FOUNDDATA_SERVER", "Use Server")}},
            .offsets = {{"POPUP_TXT", {0, 40}},
                        {"LOCAL_LEVEL_X", {0, 30}},
                        {"SERVER_LEVEL_X", {0, 30}},
                        {"LOCAL_LAST_PLAYED", {0, 100}},
                        {"SERVER_LAST_PLAYED", {0, 100}}},
            .textboxscale = {{"POPUP_TXT", {0.2, 3}},
                             {"LOCAL_LAST_PLAYED", {0.5, 3}},
                             {"SERVER_LAST_PLAYED", {0.5, 3}}},
            .highlighting = {choiceButton("local"), choiceButton("server")}};
}

}  // namespace

UserDataConflictPopup::UserDataConflictPopup(const CityChoice& choice, Then useLocal)
    : Screen({.name = "User Data Conflict Popup", .children = {popupPanel(choicePanel(choice))}}) {
    const auto choose = [this](const Then& then) {
        return [this, then] {
            then();
            hide();
        };
    };
    onTap("local_clickable", choose(useLocal));
    onTap("server_clickable", choose(choice.useServer));
}

}  // namespace vandrel
