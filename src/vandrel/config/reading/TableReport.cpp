#include "vandrel/config/reading/TableReport.h"

#include <algorithm>
#include <set>
#include <utility>

namespace vandrel {

TableProblem namesUnknown(const std::string& unknownId, std::string file, std::string id, std::string field) {
    const std::string named = unknownId == id ? "" : ": " + unknownId;
    return {.file = std::move(file),
            .id = std::move(id),
            .field = std::move(field),
            .problem = "names what does not exist" + named,
            .unknownId = unknownId};
}

void keepCauses(TableReport& report) {
    if (std::ranges::any_of(report, &TableProblem::costsFile)) {
        std::erase_if(report, [](const TableProblem& problem) { return !problem.costsFile; });
        return;
    }
    // Rows that were left out for a fault of their own.
    std::set<std::string> leftOut;
    for (const TableProblem& problem : report) {
        if (!problem.unknownId) leftOut.insert(problem.id);
    }
    std::erase_if(report, [&](const TableProblem& problem) {
        return problem.unknownId && leftOut.contains(*problem.unknownId);
    });
}

std::string describe(const TableProblem& problem) {
    std::string place = problem.file;
    if (!problem.id.empty()) place += ", " + problem.id;
    if (!problem.field.empty()) place += ", " + problem.field;
    return place + ": " + problem.problem;
}

}  // namespace vandrel
