#include "vandrel/config/settingsTables.h"

#include "vandrel/config/TableFolder.h"

#include <string>

namespace vandrel {
namespace {

void readPalettes(TableRow& row, MiscSettings& misc) {
    row.readPart("customizations", [&](TableRow& part) {
        part.require("price", misc.recolorPrice);
        part.readEntries("types", [&](const std::string& type, TableRow& entry) {
            PaletteSet& palettes = type == "saturation" ? misc.saturationPalettes : misc.lightnessPalettes;
            entry.require("path", palettes.path);
            entry.require("filename", palettes.filename);
            entry.require("count", palettes.count);
        });
    });
}

}  // namespace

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
    row.require("disable_refund", misc.disableRefund);
    row.require("disable_reset_city", misc.disableResetCity);
    row.require("auto_rotate", misc.autoRotate);
    row.require("user_location_functionality", misc.userLocationFunctionality);
    row.require("start_camera_position", misc.startCameraPosition);
    row.require("camera_bounds", misc.cameraBounds);
    row.require("center_of_map", misc.centerOfMap);
    row.require("peep_pathfinding_area", misc.peepPathfindingArea);
    row.require("bubble_alpha_adjust", misc.bubbleAlphaAdjust);
    row.require("distribution_offsets", misc.distributionOffsets);
    readPalettes(row, misc);
    (void)row.finish();
    return misc;
}

PlayerSettings loadPlayer(TableFolder& tables) {
    PlayerSettings player;
    tables.readSettings("player.json", [&](TableRow& row) {
        row.require("startcoins", player.startCoins);
        row.require("startpremium", player.startPremium);
        row.require("maxbuilders", player.maxBuilders);
        row.require("buildersPrice", player.buildersPrice);
        row.require("buildersByLevel", player.buildersByLevel);
        row.require("extraFloatsByLevel", player.extraFloatsByLevel);
        row.require("default_peep_config", player.defaultPeepConfig);
    });
    return player;
}

ParadeSettings loadParade(TableFolder& tables) {
    ParadeSettings parade;
    tables.readSettings("parade.json", [&](TableRow& row) {
        row.require("fun_coin_multiplier", parade.funCoinMultiplier);
        row.require("refresh_time", parade.refreshTime);
        row.require("road_length", parade.roadLength);
        row.require("ftue_construction_time", parade.ftueConstructionTime);
        row.require("damage_multiplier", parade.damageMultiplier);
        row.require("minimum_roads", parade.minimumRoads);
        row.require("road_multiplier", parade.roadMultiplier);
        row.require("road_minimum_limit", parade.roadMinimumLimit);
    });
    return parade;
}

ReportTables loadReports(TableFolder& tables) {
    ReportTables reports;
    tables.readSettings("reports.json", [&](TableRow& row) {
        row.readEntries("analytics", [&](const std::string& occasion, TableRow& entry) {
            AnalyticsEvent& event = reports.analytics[occasion];
            entry.require("category", event.category);
            entry.require("action", event.action);
            entry.require("value", event.value);
        });
        row.require("analytics_dimensions", reports.analyticsDimensions);
        row.readEntries("opengraph", [&](const std::string& occasion, TableRow& entry) {
            NetworkStory& story = reports.opengraph[occasion];
            entry.require("action", story.action);
            entry.require("object", story.object);
            entry.require("description", story.description);
        });
        row.readEntries("leaderboards", [&](const std::string& ranking, TableRow& entry) {
            Leaderboard& leaderboard = reports.leaderboards[ranking];
            entry.require("gc", leaderboard.gameCenter);
            entry.require("gp", leaderboard.googlePlay);
        });
    });
    return reports;
}

ServiceSettings loadServices(TableFolder& tables) {
    ServiceSettings services;
    tables.readSettings("services.json", [&](TableRow& row) {
        row.require("crash_reporter_url", services.crashReporterUrl);
        row.require("google_analytics_track_id", services.analyticsTrackId);
        row.require("gp_gcm_sender_id", services.pushSenderId);
        row.readPart("rate_app", [&](TableRow& part) {
            part.require("days_apart", services.rateApp.daysApart);
            part.require("later_limit", services.rateApp.laterLimit);
            part.require("min_level", services.rateApp.minLevel);
        });
        row.readPart("default_club", [&](TableRow& part) {
            part.require("enabled", services.defaultClub.enabled);
            part.require("club_owner_id", services.defaultClub.ownerId);
            part.require("billboard_style_index", services.defaultClub.billboardStyleIndex);
            part.require("billboard_font_index", services.defaultClub.billboardFontIndex);
        });
    });
    return services;
}

}  // namespace vandrel
