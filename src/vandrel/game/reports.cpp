/*
 * Looks a name up in the report tables and hands what its row holds to the platform's analytics or
 * social networks. A name without a row ends the call quietly, with nothing sent.
 */
#include "vandrel/game/reports.h"

#include "pelk/Platform.h"
#include "vandrel/game/Game.h"

#include <utility>

namespace vandrel {

void reportAction(const std::string& occasion, std::optional<double> value) {
    const auto& rows = tables().reports.analytics;
    const auto row = rows.find(occasion);
    if (row == rows.end()) return;
    const AnalyticsEvent& event = row->second;
    // Only a missing value falls back on the row's own: a given 0 is sent as 0.
    pelk::platform().outside.analytics->event(event.category, event.action, "", value.value_or(event.value));
}

void reportDimension(const std::string& name, const std::string& value) {
    const auto& rows = tables().reports.analyticsDimensions;
    const auto row = rows.find(name);
    if (row != rows.end()) pelk::platform().outside.analytics->dimension(row->second, value);
}

void reportScore(const std::string& leaderboard, double score) {
    const auto& rows = tables().reports.leaderboards;
    const auto row = rows.find(leaderboard);
    if (row == rows.end()) return;
    pelk::Social& social = *pelk::platform().outside.social;
    // The second members refer to the strings in the table row, so nothing is copied.
    const std::pair<pelk::SocialNetwork, const std::string&> boards[] = {
        {pelk::SocialNetwork::gameCenter, row->second.gameCenter},
        {pelk::SocialNetwork::googlePlay, row->second.googlePlay}};
    for (const auto& [network, board] : boards) {
        // A score for a network without a login is dropped here, not kept for later.
        if (social.available(network) && social.isLoggedIn(network))
            social.reportScore(network, board, score);
    }
}

}  // namespace vandrel
