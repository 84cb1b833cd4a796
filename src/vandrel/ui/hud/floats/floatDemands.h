#pragma once

#include "vandrel/config/BookMission.h"

namespace vandrel {

/// Whether the line-up has the floats that a mission demands.
[[nodiscard]] bool meetsDemands(const BookMission& mission);
/// Tells the player which of those floats are missing.
void tellDemands(const BookMission& mission);

}  // namespace vandrel
