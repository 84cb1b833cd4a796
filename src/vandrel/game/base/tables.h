#pragma once

#include "vandrel/config/GameTables.h"

namespace vandrel {

/// The game's numbers. Read them when they are needed: the server may replace them.
[[nodiscard]] GameTables& tables();

}  // namespace vandrel
