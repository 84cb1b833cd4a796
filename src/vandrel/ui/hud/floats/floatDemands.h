#pragma once

#include "vandrel/config/BookMission.h"

namespace vandrel {

/// Whether the line-up has the floats that a mission demands.
[[nodiscard]] bool meetsDemands(const BookMission& mission);
/// Names those that it doesn't meet.
void tellDemands(const BookMission& mission);

}  // namespace vandrel
