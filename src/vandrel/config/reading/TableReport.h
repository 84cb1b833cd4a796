#pragma once

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// A fault in the game's tables, told so that the person who edits them finds the place.
struct TableProblem {
    std::string file;
    std::string id;
    std::string field;
    std::string problem;
    bool costsFile = false;                  ///< nothing of it could be read
    std::optional<std::string> unknownId{};  ///< an id that is named, but nothing has it
};

using TableReport = std::vector<TableProblem>;

/// The row `id` names something that doesn't exist. A row that is known by that very id says it only once.
[[nodiscard]] TableProblem namesUnknown(const std::string& unknownId, std::string file, std::string id,
                                        std::string field);

/// Takes out what merely follows from files that can't be read and from rows that were left out.
void keepCauses(TableReport& report);
/// "structures/shops.json, library_2, price: is missing"
[[nodiscard]] std::string describe(const TableProblem& problem);

}  // namespace vandrel
