#include "vandrel/config/services.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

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
                 {"support_address", services.supportAddress},
                 {"google_analytics_track_id", services.analyticsTrackId},
                 {"gp_gcm_sender_id", services.pushSenderId},
                 {"rate_app", services.rateApp},
                 {"default_club", services.defaultClub}});
}

ServiceSettings loadServices(TableFolder& tables) {
    return tables.readSettings<ServiceSettings>("services.json");
}

}  // namespace vandrel
