#include "vandrel/config/server/serverSettings.h"

#include "quarlo/log/Logger.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/server/ConfigHelper.h"

#include <string>
#include <string_view>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger serverSettingsLog("vandrel.config.server.serverSettings");

class CustomKeys {
public:
    explicit CustomKeys(const Json& configuration) : _keys(pelk::findMember(configuration, "custom")) {}

    [[nodiscard]] bool isOn(std::string_view key) const { return ConfigHelper::getBool(find(key)); }
    [[nodiscard]] std::string text(std::string_view key) const {
        return ConfigHelper::get(find(key)).value_or("");
    }
    [[nodiscard]] std::vector<double> numbers(std::string_view key) const {
        return ConfigHelper::getTable(find(key));
    }
    [[nodiscard]] double number(std::string_view key, double whenMissing,
                                ServerNumber rule = ServerNumber::replaces) const {
        const std::optional<double> sent = ConfigHelper::getNumber(find(key));
        if (!sent) return whenMissing;
        if (isUsable(*sent, rule)) return *sent;
        serverSettingsLog.error("The server's configuration, custom", key, "can't be", *sent);
        return whenMissing;
    }
    void replace(std::string_view key, double& target, ServerNumber rule = ServerNumber::replaces) const {
        target = number(key, target, rule);
    }

private:
    [[nodiscard]] const Json* find(std::string_view key) const {
        return _keys ? pelk::findMember(*_keys, key) : nullptr;
    }

    const Json* _keys;
};

void mergeMisc(const CustomKeys& keys, MiscSettings& misc) {
    const MiscSettings before = misc;
    for (const MiscNumber& number : miscNumbers()) {
        if (number.server == ServerNumber::keeps) continue;
        const bool isScore = number.value == &MiscSettings::structureLevelScoreKoef;
        keys.replace(isScore ? "structure_level_score_koef" : number.key, misc.*number.value, number.server);
    }
    // The worth of a gem grows between two levels. Each of the four may be good and all of them together not.
    if (misc.ctpMinLevel >= misc.ctpMaxLevel) {
        serverSettingsLog.error(
            "The server's configuration, custom ctp_min_level must lie below ctp_max_level");
        misc.ctpMinLevel = before.ctpMinLevel;
        misc.ctpMaxLevel = before.ctpMaxLevel;
    }
    misc.userLocationFunctionality = keys.isOn("user_location_functionality");
    misc.disableRefund = misc.disableRefund || keys.isOn("disable_refund");
    misc.disableResetCity = misc.disableResetCity || keys.isOn("disable_reset_city");
}

void mergeRoadworks(const CustomKeys& keys, RoadworksSettings& roadworks) {
    keys.replace("roadworks_level_gate", roadworks.levelGate);
    keys.replace("roadworks_min_appear_time", roadworks.minAppearTime);
    keys.replace("roadworks_removal_cost", roadworks.removalCost);
    keys.replace("roadworks_removal_cost_player_level_multiplier",
                 roadworks.removalCostPlayerLevelMultiplier);
    keys.replace("roadworks_player_level_multiplier", roadworks.playerLevelMultiplier);
    keys.replace("roadworks_building_level_multiplier", roadworks.buildingLevelMultiplier);
    keys.replace("roadworks_chance", roadworks.roadworkChance);
    keys.replace("roadworks_max_per_upgrade", roadworks.maxRoadworks, ServerNumber::replacesCount);
}

void mergeServices(const CustomKeys& keys, ServiceSettings& services) {
    RateAppSettings& rateApp = services.rateApp;
    keys.replace("rate_app_min_level", rateApp.minLevel);
    keys.replace("rate_app_days_apart", rateApp.daysApart);
    keys.replace("rate_app_later_limit", rateApp.laterLimit);
    rateApp.enabled = keys.isOn("rate_app_enabled");
    rateApp.urlIos = keys.text("rate_url_ios");
    services.iosAppId = keys.text("ios_app_id");
    services.redeemCodesEnabled = keys.isOn("redeem_codes_enabled");
    services.update = {.enabled = keys.isOn("force_update"),
                       .minVersionIos = keys.number("min_version_ios", 0),
                       .minVersionAndroid = keys.number("min_version_android", 0),
                       .storeUrlIos = keys.text("store_url_ios"),
                       .storeUrlAndroid = keys.text("store_url_android")};
}

void mergeDefaultClub(const CustomKeys& keys, DefaultClubSettings& club) {
    club.enabled = keys.isOn("default_club_enabled");
    club.id = keys.text("default_club_id");
    if (const std::string owner = keys.text("club_owner_id"); !owner.empty()) club.ownerId = owner;
    club.billboardText = keys.text("default_club_billboard_text");
    club.billboardTextKey = keys.text("default_club_billboard_text_key");
    club.billboardPosition = keys.numbers("default_club_billboard_position");
    const auto index = [&](std::string_view key) {
        return static_cast<int>(keys.number(key, 1, ServerNumber::replacesCount));
    };
    club.billboardStyleIndex = index("default_club_billboard_style_index");
    club.billboardFontIndex = index("default_club_billboard_font_index");
}

}  // namespace

void mergeCustomKeys(const Json& configuration, GameTables& tables) {
    const CustomKeys keys(configuration);
    keys.replace("startcoins", tables.player.startCoins);
    keys.replace("startpremium", tables.player.startPremium);
    keys.replace("maxbuilders", tables.player.maxBuilders, ServerNumber::replacesCount);
    keys.replace("refresh_time", tables.parade.refreshTime, ServerNumber::replacesAboveZero);
    keys.replace("fun_coin_multiplier", tables.parade.funCoinMultiplier);
    mergeMisc(keys, tables.misc);
    mergeRoadworks(keys, tables.roadworks);
    mergeServices(keys, tables.services);
    mergeDefaultClub(keys, tables.services.defaultClub);
}

}  // namespace vandrel
