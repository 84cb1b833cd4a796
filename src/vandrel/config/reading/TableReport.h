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
};

using TableReport = std::vector<TableProblem>;

/// "structures/shops.json, library_2, price: is missing"
[[nodiscard]] std::string describe(const TableProblem& problem);

}  // namespace vandrel
