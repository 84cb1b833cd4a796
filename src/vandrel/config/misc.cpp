#include "vandrel/config/misc.h"

#include "vandrel/config/reading/TableFolder.h"

#include <string>

namespace vandrel {
namespace {

// clang-format off
constexpr MiscNumber miscNumberList[] = {
    {"sync_time", &MiscSettings::syncTime, ServerNumber::keeps},
    {"connection_fail_retry", &MiscSettings::connectionFailRetry, ServerNumber::keeps},
    {"background_relogin_time", &MiscSettings::backgroundReloginTime, ServerNumber::keeps},
    {"initial_local_notif_cool_down", &MiscSettings::initialLocalNotifCoolDown, ServerNumber::replaces},
    {"local_notifications_cool_down", &MiscSettings::localNotificationsCoolDown, ServerNumber::replacesAboveZero},
    {"auto_rotate_tolerance", &MiscSettings::autoRotateTolerance, ServerNumber::keeps},
    {"demolish_unlock_level", &MiscSettings::demolishUnlockLevel, ServerNumber::replaces},
    {"different_building_cost_coefficient", &MiscSettings::differentBuildingCostCoefficient, ServerNumber::keeps},
    {"decreased_construct_time_with_buidings", &MiscSettings::decreasedConstructTimeWithBuidings, ServerNumber::replaces},
    {"decreased_construct_time_divider", &MiscSettings::decreasedConstructTimeDivider, ServerNumber::replaces},
    {"free_rush_buildings", &MiscSettings::freeRushBuildings, ServerNumber::replaces},
    {"structureLevelScoreKoef", &MiscSettings::structureLevelScoreKoef, ServerNumber::replaces},
    {"premium_to_coins", &MiscSettings::premiumToCoins, ServerNumber::replacesAboveZero},
    {"ctp_min_level", &MiscSettings::ctpMinLevel, ServerNumber::replaces},
    {"ctp_max_level", &MiscSettings::ctpMaxLevel, ServerNumber::replaces},
    {"ctp_init_cost", &MiscSettings::ctpInitCost, ServerNumber::replacesAboveZero},
    {"ctp_top_level_cost", &MiscSettings::ctpTopLevelCost, ServerNumber::replacesAboveZero},
    {"ttp_min_building_time", &MiscSettings::ttpMinBuildingTime, ServerNumber::replacesAboveZero},
    {"ttp_cost_per_min_building_time", &MiscSettings::ttpCostPerMinBuildingTime, ServerNumber::replacesAboveZero},
    {"ttp_multiplier_constant", &MiscSettings::ttpMultiplierConstant, ServerNumber::replacesAboveZero},
    {"levelup_coins_exponent", &MiscSettings::levelupCoinsExponent, ServerNumber::replaces},
    {"levelup_coins_max", &MiscSettings::levelupCoinsMax, ServerNumber::replaces},
    {"collect_coin_exp_scale", &MiscSettings::collectCoinExpScale, ServerNumber::replaces},
    {"parade_exp_scale", &MiscSettings::paradeExpScale, ServerNumber::replaces},
    {"fun_adjust_per_second", &MiscSettings::funAdjustPerSecond, ServerNumber::replacesUpToZero},
    {"fun_sticky_sections", &MiscSettings::funStickySections, ServerNumber::keeps},
    {"fun_sticky_timer", &MiscSettings::funStickyTimer, ServerNumber::keeps},
    {"fun_decay_timeout", &MiscSettings::funDecayTimeout, ServerNumber::replaces},
    {"fun_requirement_scale", &MiscSettings::funRequirementScale, ServerNumber::replaces},
    {"fun_to_notfun_ratio", &MiscSettings::funToNotfunRatio, ServerNumber::replaces},
    {"flotilla_base_duration", &MiscSettings::flotillaBaseDuration, ServerNumber::replacesAboveZero},
    {"flotilla_level_duration", &MiscSettings::flotillaLevelDuration, ServerNumber::replaces},
    {"flotilla_base_speed", &MiscSettings::flotillaBaseSpeed, ServerNumber::replacesAboveZero},
    {"flotilla_ftue_speed", &MiscSettings::flotillaFtueSpeed, ServerNumber::replacesAboveZero},
    {"flotilla_fun_multiplier", &MiscSettings::flotillaFunMultiplier, ServerNumber::replaces},
    {"flotilla_slowdown_from_protesters", &MiscSettings::flotillaSlowdownFromProtesters, ServerNumber::replacesAboveZero},
    {"fun_from_section_during_ftue", &MiscSettings::funFromSectionDuringFtue, ServerNumber::keeps},
    {"snake_powerups_count", &MiscSettings::snakePowerupsCount, ServerNumber::replacesCount},
    {"fun_bomb_fun_percentage", &MiscSettings::funBombFunPercentage, ServerNumber::replaces},
    {"max_fun_bomb_decay_percentage", &MiscSettings::maxFunBombDecayPercentage, ServerNumber::replaces},
    {"max_fun_bomb_distance", &MiscSettings::maxFunBombDistance, ServerNumber::replaces},
    {"road_block_distance", &MiscSettings::roadBlockDistance, ServerNumber::replaces},
    {"road_block_min_distance", &MiscSettings::roadBlockMinDistance, ServerNumber::replaces},
    {"mayor_float_limit", &MiscSettings::mayorFloatLimit, ServerNumber::keeps},
    {"extra_float_unlock_level_gap", &MiscSettings::extraFloatUnlockLevelGap, ServerNumber::replaces},
    {"extra_float_unlock_price_exp", &MiscSettings::extraFloatUnlockPriceExp, ServerNumber::replaces},
    {"extra_float_unlock_price_mul", &MiscSettings::extraFloatUnlockPriceMul, ServerNumber::replaces},
    {"walking_peeps", &MiscSettings::walkingPeeps, ServerNumber::replacesCount},
    {"peeps_per_residence", &MiscSettings::peepsPerResidence, ServerNumber::replacesCount},
    {"cars_per_residence", &MiscSettings::carsPerResidence, ServerNumber::replacesCount},
    {"car_density", &MiscSettings::carDensity, ServerNumber::replaces},
    {"keys_base", &MiscSettings::keysBase, ServerNumber::replacesCount},
    {"keys_multiplier", &MiscSettings::keysMultiplier, ServerNumber::replaces},
    {"keys_exponent", &MiscSettings::keysExponent, ServerNumber::replaces},
    {"starting_key_amount", &MiscSettings::startingKeyAmount, ServerNumber::replacesCount},
    {"guesting_delay", &MiscSettings::guestingDelay, ServerNumber::keeps},
    {"requesting_delay", &MiscSettings::requestingDelay, ServerNumber::replaces},
    {"friend_quiz_bonus", &MiscSettings::friendQuizBonus, ServerNumber::keeps},
    {"init_chat_messages", &MiscSettings::initChatMessages, ServerNumber::keeps},
    {"new_messages_display_after_time", &MiscSettings::newMessagesDisplayAfterTime, ServerNumber::keeps},
    {"club_payment_frequency", &MiscSettings::clubPaymentFrequency, ServerNumber::replacesAboveZero},
    {"club_payment_amount", &MiscSettings::clubPaymentAmount, ServerNumber::replacesAboveZero},
};
// clang-format on

}  // namespace

static void readFields(TableRow& row, PaletteSet& palettes) {
    row.require({{"path", palettes.path}, {"filename", palettes.filename}, {"count", palettes.count}});
}

static void readFields(TableRow& row, decltype(Customizations::types)& types) {
    row.require({{"saturation", types.saturation}, {"lightness", types.lightness}});
}

static void readFields(TableRow& row, Customizations& customizations) {
    row.require({{"price", customizations.price}, {"types", customizations.types}});
}

std::string PaletteSet::picture(int number) const {
    std::string name = filename;
    const std::size_t place = name.find("%d");
    if (place != std::string::npos) name.replace(place, 2, std::to_string(number));
    return path + name;
}

bool isUsable(double sent, ServerNumber rule) {
    switch (rule) {
        case ServerNumber::keeps:
            return false;
        case ServerNumber::replaces:
            return sent >= 0;
        case ServerNumber::replacesAboveZero:
            return sent > 0;
        case ServerNumber::replacesUpToZero:
            return sent <= 0;
        case ServerNumber::replacesCount:
            return sent >= 0 && sent <= 1000;
    }
    return false;
}

std::span<const MiscNumber> miscNumbers() { return miscNumberList; }

MiscSettings loadMisc(TableFolder& tables) {
    MiscSettings misc;
    // The headings are there for the reader of the file only.
    const Json groups = tables.read("misc.json");
    Json settings = Json::object();
    for (const auto& [heading, group] : groups.items()) {
        if (group.is_object()) settings.update(group);
    }

    TableRow row(settings, "misc.json", "", tables.report());
    for (const MiscNumber& number : miscNumbers()) row.require(number.key, misc.*number.value);
    row.require({{"disable_refund", misc.disableRefund},
                 {"disable_reset_city", misc.disableResetCity},
                 {"debug_window_enabled", misc.debugWindowEnabled},
                 {"auto_rotate", misc.autoRotate},
                 {"user_location_functionality", misc.userLocationFunctionality},
                 {"start_camera_position", misc.startCameraPosition},
                 {"camera_bounds", misc.cameraBounds},
                 {"center_of_map", misc.centerOfMap},
                 {"peep_pathfinding_area", misc.peepPathfindingArea},
                 {"bubble_alpha_adjust", misc.bubbleAlphaAdjust},
                 {"distribution_offsets", misc.distributionOffsets},
                 {"customizations", misc.customizations}});
    (void)row.finish();
    return misc;
}

}  // namespace vandrel
