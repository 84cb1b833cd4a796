#pragma once

#include "vandrel/config/GameTables.h"

namespace vandrel {

/// Those that the game ships with.
inline GameTables readTables() {
    TableReport report;
    return loadGameTables(SOURCE_DIR "/data", report);
}

}  // namespace vandrel
