#pragma once

#include "vandrel/config/reading/GameText.h"

#include <map>
#include <string>

namespace vandrel {

class TableFolder;

struct AnalyticsEvent {
    std::string category, action;
    int value = 0;
};

/// A story for a social network.
struct NetworkStory {
    std::string action, object;
    GameText description;
};

/// One ranking under the names of both game networks.
struct Leaderboard {
    std::string gameCenter, googlePlay;
};

/// What the game tells the world outside, by the occasion.
struct ReportTables {
    std::map<std::string, AnalyticsEvent> analytics;
    std::map<std::string, int> analyticsDimensions;
    std::map<std::string, NetworkStory> opengraph;
    std::map<std::string, Leaderboard> leaderboards;
    std::string website;  ///< to which stories lead
};

[[nodiscard]] ReportTables loadReports(TableFolder& tables);

}  // namespace vandrel
