#include "vandrel/config/settingsTables.h"

#include "vandrel/config/TableFolder.h"

#include <string>

namespace vandrel {

static void readFields(TableRow& row, PaletteSet& palettes) {
    row.require({{"path", palettes.path}, {"filename", palettes.filename}, {"count", palettes.count}});
}

static void readFields(TableRow& row, decltype(Customizations::types)& types) {
    row.require({{"saturation", types.saturation}, {"lightness", types.lightness}});
}

static void readFields(TableRow& row, Customizations& customizations) {
    row.require({{"price", customizations.price}, {"types", customizations.types}});
}

static void readFields(TableRow& row, PlayerSettings& player) {
    row.require({{"startcoins", player.startCoins},
                 {"startpremium", player.startPremium},
                 {"maxbuilders", player.maxBuilders},
                 {"buildersPrice", player.buildersPrice},
                 {"buildersByLevel", player.buildersByLevel},
                 {"extraFloatsByLevel", player.extraFloatsByLevel},
                 {"default_peep_config", player.defaultPeepConfig}});
}

static void readFields(TableRow& row, ParadeSettings& parade) {
    row.require({{"fun_coin_multiplier", parade.funCoinMultiplier},
                 {"refresh_time", parade.refreshTime},
                 {"road_length", parade.roadLength},
                 {"ftue_construction_time", parade.ftueConstructionTime},
                 {"damage_multiplier", parade.damageMultiplier},
                 {"minimum_roads", parade.minimumRoads},
                 {"road_multiplier", parade.roadMultiplier},
                 {"road_minimum_limit", parade.roadMinimumLimit}});
}

static void readFields(TableRow& row, AnalyticsEvent& event) {
    row.require({{"category", event.category}, {"action", event.action}, {"value", event.value}});
}

static void readFields(TableRow& row, NetworkStory& story) {
    row.require({{"action", story.action}, {"object", story.object}, {"description", story.description}});
}

static void readFields(TableRow& row, Leaderboard& leaderboard) {
    row.require({{"gc", leaderboard.gameCenter}, {"gp", leaderboard.googlePlay}});
}

static void readFields(TableRow& row, ReportTables& reports) {
    row.require({{"analytics", reports.analytics},
                 {"analytics_dimensions", reports.analyticsDimensions},
                 {"opengraph", reports.opengraph},
                 {"leaderboards", reports.leaderboards}});
}

static void readFields(TableRow& row, RateAppSettings& rateApp) {
    row.require({{"days_apart", rateApp.daysApart},
                 {"later_limit", rateApp.laterLimit},
                 {"min_level", rateApp.minLevel}});
}

static void readFields(TableRow& row, DefaultClubSettings& club) {
    row.require({{"enabled", club.enabled},
                 {"club_owner_id", club.ownerId},
                 {"billboard_style_index", club.billboardStyleIndex},
                 {"billboard_font_index", club.billboardFontIndex}});
}

static void readFields(TableRow& row, ServiceSettings& services) {
    row.require({{"crash_reporter_url", services.crashReporterUrl},
                 {"google_analytics_track_id", services.analyticsTrackId},
                 {"gp_gcm_sender_id", services.pushSenderId},
                 {"rate_app", services.rateApp},
                 {"default_club", services.defaultClub}});
}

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

PlayerSettings loadPlayer(TableFolder& tables) { return tables.readSettings<PlayerSettings>("player.json"); }
ParadeSettings loadParade(TableFolder& tables) { return tables.readSettings<ParadeSettings>("parade.json"); }
ReportTables loadReports(TableFolder& tables) { return tables.readSettings<ReportTables>("reports.json"); }
ServiceSettings loadServices(TableFolder& tables) {
    return tables.readSettings<ServiceSettings>("services.json");
}

}  // namespace vandrel
