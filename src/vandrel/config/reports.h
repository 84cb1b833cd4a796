#pragma once

#include "vandrel/config/reading/GameText.h"

#include <map>
#include <optional>
#include <string>

namespace vandrel {

class TableFolder;

struct AnalyticsEvent {
    std::string category, action;
    int value = 0;
    std::string label;
    // Of an entry that tells how long something took, in place of action and value.
    std::optional<double> timing;
    std::string name;
};

/// A story for a social network.
struct NetworkStory {
    std::string action, object;
    GameText description;
    // They stand for the game itself where the story has none.
    std::optional<GameText> title;
    std::string link, image;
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
