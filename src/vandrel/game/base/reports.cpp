#include "vandrel/game/base/reports.h"

#include "pelk/Platform.h"
#include "pelk/base/findValue.h"
#include "quarlo/base/strings.h"
#include "quarlo/base/textOf.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/Analytics.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"

#include <utility>

namespace vandrel {

/// nullptr for an occasion that has no row.
static const AnalyticsEvent* findEvent(std::string_view occasion) {
    return pelk::findIn(tables().reports.analytics, std::string(occasion));
}

void sendByConfig(std::string_view occasion, std::optional<double> value, const std::string& label) {
    if (const AnalyticsEvent* event = findEvent(occasion))
        quarlo::analytics().send(event->category, event->action, quarlo::orString(label, event->label),
                                 value.value_or(event->value));
}

void sendTimingsByConfig(std::string_view occasion, std::optional<double> timing, const std::string& label) {
    const AnalyticsEvent* event = findEvent(occasion);
    if (event && event->timing)
        quarlo::analytics().sendTimings(event->category, timing.value_or(*event->timing), event->name,
                                        quarlo::orString(label, event->label));
}

void send(int chapter, std::string_view outcome, const std::string& label, std::optional<double> value) {
    const std::string action = "LVL_" + std::to_string(chapter) + "_";
    quarlo::analytics().send("Mission", action + std::string(outcome), label, value);
}

void setDimension(std::string_view name, double value) {
    if (quarlo::analytics().isInitialized()) setDimension(name, quarlo::textOf(value));
}

void setDimension(std::string_view name, const std::string& value) {
    if (!quarlo::analytics().isInitialized()) return;
    const auto& rows = tables().reports.analyticsDimensions;
    const auto row = rows.find(std::string(name));
    if (row != rows.end()) quarlo::analytics().setDimension(row->second, value);
}

void postStoryByConfig(const std::string& occasion) {
    const ReportTables& reports = tables().reports;
    const auto row = reports.opengraph.find(occasion);
    pelk::Social& social = *pelk::platform().outside.social;
    if (row == reports.opengraph.end() || !social.isLoggedIn(pelk::SocialNetwork::facebook)) return;
    const NetworkStory& story = row->second;
    social.postDeed(pelk::SocialNetwork::facebook,
                    {.space = "vandrel",
                     .action = story.action,
                     .type = story.object,
                     .title = story.title ? localized(*story.title).get()
                                          : quarlo::trPlain("OPENGRAPH_POST_STORY_TITLE", "Vandrel"),
                     .description = localized(story.description).get(),
                     .link = quarlo::orString(story.link, reports.website),
                     .picture = quarlo::orString(story.image, reports.website + "/images/logo_big_r.jpg")});
}

void reportLeaderboardScore(const std::string& leaderboard, double score) {
    const auto* row = pelk::findIn(tables().reports.leaderboards, leaderboard);
    if (!row) return;
    pelk::Social& social = *pelk::platform().outside.social;
    const std::pair<pelk::SocialNetwork, const std::string&> boards[] = {
        {pelk::SocialNetwork::gameCenter, row->gameCenter},
        {pelk::SocialNetwork::googlePlay, row->googlePlay}};
    for (const auto& [network, board] : boards) {
        if (!social.available(network) || board.empty()) continue;
        if (social.isLoggedIn(network)) social.reportScore(network, board, score);
        return;
    }
}

}  // namespace vandrel
