#pragma once

#include "support/source.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/reading/TableReport.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

namespace vandrel {

/// Those that the game ships with. Where a file can't be read nothing that stands on the tables can be
/// tested.
inline GameTables readTables() {
    TableReport report;
    GameTables tables = loadGameTables(test::source("data"), report);
    if (std::ranges::none_of(report, &TableProblem::costsFile)) return tables;
    for (const TableProblem& problem : report) std::cerr << "data/" << describe(problem) << std::endl;
    std::exit(EXIT_FAILURE);
}

}  // namespace vandrel
