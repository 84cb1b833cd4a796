#pragma once

#include <optional>
#include <string>

namespace vandrel {

// What the makers of the game learn about how it is played. Occasions, dimensions and leaderboards are
// rows of the tables.

/// Without a value the row's own is told.
void reportAction(const std::string& occasion, std::optional<double> value = {});
/// Goes along with every later report.
void reportDimension(const std::string& name, const std::string& value);
/// To every game network whose leaderboards the device has.
void reportScore(const std::string& leaderboard, double score);

}  // namespace vandrel
