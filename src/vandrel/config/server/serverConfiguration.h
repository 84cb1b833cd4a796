#pragma once

#include "pelk/base/Json.h"
#include "vandrel/config/reading/TableReport.h"

#include <filesystem>

namespace vandrel {

struct GameTables;

/// The configuration that a game server sends at login: each file of the folder is a section of it.
///
/// A sent structure or float replaces the player's whole record, so the rows of `buildings.json` and
/// `flotilla.json`, which hold only what the server alone knows, are completed from the tables.
[[nodiscard]] pelk::Json composeServerConfiguration(const std::filesystem::path& folder,
                                                    const GameTables& tables, TableReport& report);

}  // namespace vandrel
