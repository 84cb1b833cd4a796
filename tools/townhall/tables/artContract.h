#pragma once

#include "vandrel/config/reading/TableReport.h"

#include <filesystem>

namespace vandrel {
struct GameTables;
}

namespace townhall {

/// Tells whatever the tables show or play that art/contract doesn't name: a misspelt skeleton would be an
/// empty picture in the game.
void compareWithArt(const vandrel::GameTables& tables, const std::filesystem::path& contract,
                    vandrel::TableReport& report);

}  // namespace townhall
