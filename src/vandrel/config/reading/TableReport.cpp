#include "vandrel/config/reading/TableReport.h"

#include <algorithm>
#include <optional>
#include <set>

namespace vandrel {

/// The id that a problem is about when it says that something doesn't exist.
static std::optional<std::string> missingId(const TableProblem& problem) {
    static const std::string words = "names what does not exist";
    if (!problem.problem.starts_with(words)) return std::nullopt;
    const std::size_t named = words.size() + 2;
    return problem.problem.size() > named ? problem.problem.substr(named) : problem.id;
}

void keepCauses(TableReport& report) {
    if (std::ranges::any_of(report, &TableProblem::costsFile)) {
        std::erase_if(report, [](const TableProblem& problem) { return !problem.costsFile; });
        return;
    }
    // Rows that were left out for a fault of their own.
    std::set<std::string> leftOut;
    for (const TableProblem& problem : report) {
        if (!missingId(problem)) leftOut.insert(problem.id);
    }
    std::erase_if(report, [&](const TableProblem& problem) {
        const std::optional<std::string> id = missingId(problem);
        return id && leftOut.contains(*id);
    });
}

std::string describe(const TableProblem& problem) {
    std::string place = problem.file;
    if (!problem.id.empty()) place += ", " + problem.id;
    if (!problem.field.empty()) place += ", " + problem.field;
    return place + ": " + problem.problem;
}

}  // namespace vandrel
