#pragma once

#include <optional>
#include <string>

namespace vandrel {

// What the makers of the game and the player's friends learn about how it is played. Occasions, dimensions
// and leaderboards are rows of the tables.

/// Without a value the row's own is told. The label says of what: a structure's id, say.
void reportAction(const std::string& occasion, std::optional<double> value = {},
                  const std::string& label = {});
/// Goes along with every later report.
void reportDimension(const std::string& name, const std::string& value);
/// Tells the player's friends on the social network.
void reportDeed(const std::string& occasion);
/// To the first game network whose leaderboards the device has.
void reportScore(const std::string& leaderboard, double score);

}  // namespace vandrel
