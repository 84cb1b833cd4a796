#pragma once

#include "support/source.h"
#include "vandrel/config/GameTables.h"

namespace vandrel {

/// Those that the game ships with.
inline GameTables readTables() {
    TableReport report;
    return loadGameTables(test::source("data"), report);
}

}  // namespace vandrel
