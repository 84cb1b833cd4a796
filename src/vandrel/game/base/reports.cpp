#include "vandrel/game/base/reports.h"

#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"

#include <utility>

namespace vandrel {

void reportAction(const std::string& occasion, std::optional<double> value, const std::string& label) {
    const auto& rows = tables().reports.analytics;
    const auto row = rows.find(occasion);
    if (row == rows.end()) return;
    const AnalyticsEvent& event = row->second;
    pelk::platform().outside.analytics->event(event.category, event.action, label,
                                              value.value_or(event.value));
}

void reportDimension(const std::string& name, const std::string& value) {
    const auto& rows = tables().reports.analyticsDimensions;
    const auto row = rows.find(name);
    if (row != rows.end()) pelk::platform().outside.analytics->dimension(row->second, value);
}

void reportDeed(const std::string& occasion) {
    const ReportTables& reports = tables().reports;
    const auto row = reports.opengraph.find(occasion);
    pelk::Social& social = *pelk::platform().outside.social;
    if (row == reports.opengraph.end() || !social.isLoggedIn(pelk::SocialNetwork::facebook)) return;
    social.postDeed(pelk::SocialNetwork::facebook,
                    {.space = "vandrel",
                     .action = row->second.action,
                     .type = row->second.object,
                     .title = quarlo::trPlain("OPENGRAPH_POST_STORY_TITLE", "Vandrel"),
                     .description = localized(row->second.description).get(),
                     .link = reports.website,
                     .picture = reports.website + "/images/logo_big_r.jpg"});
}

void reportScore(const std::string& leaderboard, double score) {
    const auto& rows = tables().reports.leaderboards;
    const auto row = rows.find(leaderboard);
    if (row == rows.end()) return;
    pelk::Social& social = *pelk::platform().outside.social;
    const std::pair<pelk::SocialNetwork, const std::string&> boards[] = {
        {pelk::SocialNetwork::gameCenter, row->second.gameCenter},
        {pelk::SocialNetwork::googlePlay, row->second.googlePlay}};
    for (const auto& [network, board] : boards) {
        if (!social.available(network)) continue;
        if (social.isLoggedIn(network)) social.reportScore(network, board, score);
        return;
    }
}

}  // namespace vandrel
