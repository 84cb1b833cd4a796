#pragma once

#include "vandrel/config/GameTables.h"

namespace vandrel {

/// The game's numbers. Read them when they are needed: the server may replace them.
[[nodiscard]] const GameTables& tables();
/// For the server's numbers, while no city stands.
[[nodiscard]] GameTables& tablesToChange();

}  // namespace vandrel
