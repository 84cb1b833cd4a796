#pragma once

#include "vandrel/config/BookMission.h"

#include <string>

namespace vandrel {

/// Whether the line-up has the floats that a mission demands.
[[nodiscard]] bool checkMeetsFloatsRequirements(const BookMission& mission);
/// What a mission demands of the line-up, a line for each; the floats that it wants are always listed whole.
enum class Demands { all, unmet };
[[nodiscard]] std::string getObjectiveRequirementsString(const BookMission& mission, Demands demands);
/// Tells the player which of those floats are missing.
void tellDemands(const BookMission& mission);

}  // namespace vandrel
