#pragma once

#include "vandrel/config/GameTables.h"

namespace vandrel {

/// The game's numbers. Read them when they are needed: the server may replace them.
[[nodiscard]] const GameTables& tables();
/// The same, to put the server's numbers in while no city stands.
[[nodiscard]] GameTables& tablesToChange();

}  // namespace vandrel
