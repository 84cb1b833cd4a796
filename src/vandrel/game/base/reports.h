#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace vandrel {

// What the makers of the game and the player's friends learn about how it is played. Occasions, dimensions
// and leaderboards are rows of the tables.

// The makers' statistics. They hold nothing by which somebody could be known: no names, no messages, no
// places. Where nobody counts, a report costs nothing.

/// Without a value or a label the row's own is told. The label says of what: a structure's id, say.
void sendByConfig(std::string_view occasion, std::optional<double> value = {}, const std::string& label = {});
/// The same for rows that tell how long something took.
void sendTimingsByConfig(std::string_view occasion, std::optional<double> timing = {},
                         const std::string& label = {});
/// How a chapter's mission went: "STARTED", "WON" or "LOST".
void send(int chapter, std::string_view outcome, const std::string& label, std::optional<double> value = {});
/// Goes along with every later report.
void setDimension(std::string_view name, double value);
void setDimension(std::string_view name, const std::string& value);

// The player's friends.

/// Tells the player's friends on the social network.
void postStoryByConfig(const std::string& occasion);
/// To the first game network whose leaderboards the device has.
void reportLeaderboardScore(const std::string& leaderboard, double score);

}  // namespace vandrel
