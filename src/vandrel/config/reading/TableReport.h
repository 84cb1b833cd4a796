#pragma once

#include <string>
#include <vector>

namespace vandrel {

/// A fault in the game's tables, told so that the person who edits them finds the place.
struct TableProblem {
    std::string file;
    std::string id;
    std::string field;
    std::string problem;
    bool costsFile = false;  ///< nothing of it could be read
};

using TableReport = std::vector<TableProblem>;

/// Takes out what merely follows from files that can't be read and from rows that were left out.
void keepCauses(TableReport& report);
/// "structures/shops.json, library_2, price: is missing"
[[nodiscard]] std::string describe(const TableProblem& problem);

}  // namespace vandrel
