#include "vandrel/game/base/reports.h"

#include "pelk/Platform.h"
#include "quarlo/base/textOf.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"

#include <utility>

namespace vandrel {

/// The statistics; nullptr when nobody counts.
static pelk::Analytics* listener() { return pelk::platform().outside.analytics.get(); }

void sendByConfig(std::string_view occasion, std::optional<double> value, const std::string& label) {
    pelk::Analytics* const analytics = listener();
    if (!analytics) return;
    const auto& rows = tables().reports.analytics;
    const auto row = rows.find(std::string(occasion));
    if (row == rows.end()) return;
    const AnalyticsEvent& event = row->second;
    analytics->event(event.category, event.action, label.empty() ? "nil" : label,
                     value.value_or(event.value));
}

void send(int chapter, std::string_view outcome, const std::string& label, std::optional<double> value) {
    if (pelk::Analytics* const analytics = listener()) {
        const std::string action = "LVL_" + std::to_string(chapter) + "_";
        analytics->event("Mission", action + std::string(outcome), label, value);
    }
}

void setPurchaseCompleted(const std::string& transactionId, const std::string& productId, double price,
                          const std::string& currency) {
    if (pelk::Analytics* const analytics = listener())
        analytics->purchase(transactionId, productId, price, currency);
}

void reportScreen(const std::string& screen) {
    if (pelk::Analytics* const analytics = listener()) analytics->screen(screen);
}

void setDimension(std::string_view name, double value) {
    if (listener()) setDimension(name, quarlo::textOf(value));
}

void setDimension(std::string_view name, const std::string& value) {
    pelk::Analytics* const analytics = listener();
    if (!analytics) return;
    const auto& rows = tables().reports.analyticsDimensions;
    const auto row = rows.find(std::string(name));
    if (row != rows.end()) analytics->dimension(row->second, value);
}

void postStoryByConfig(const std::string& occasion) {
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

void reportLeaderboardScore(const std::string& leaderboard, double score) {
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
