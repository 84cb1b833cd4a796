#include "vandrel/config/reports.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static void readFields(TableRow& row, AnalyticsEvent& event) {
    row.require("category", event.category);
    row.read("label", event.label);
    if (row.has("timing")) {
        row.read({{"timing", event.timing}, {"name", event.name}});
    } else {
        row.require({{"action", event.action}, {"value", event.value}});
    }
}

static void readFields(TableRow& row, NetworkStory& story) {
    row.require({{"action", story.action}, {"object", story.object}, {"description", story.description}});
    row.read({{"title", story.title}, {"link", story.link}, {"image", story.image}});
}

static void readFields(TableRow& row, Leaderboard& leaderboard) {
    row.require({{"gc", leaderboard.gameCenter}, {"gp", leaderboard.googlePlay}});
}

static void readFields(TableRow& row, ReportTables& reports) {
    row.require({{"analytics", reports.analytics},
                 {"analytics_dimensions", reports.analyticsDimensions},
                 {"opengraph", reports.opengraph},
                 {"leaderboards", reports.leaderboards},
                 {"website", reports.website}});
}

ReportTables loadReports(TableFolder& tables) { return tables.readSettings<ReportTables>("reports.json"); }

}  // namespace vandrel
