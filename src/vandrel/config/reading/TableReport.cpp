#include "vandrel/config/reading/TableReport.h"

#include <algorithm>

namespace vandrel {

void keepCauses(TableReport& report) {
    if (std::ranges::none_of(report, &TableProblem::costsFile)) return;
    std::erase_if(report, [](const TableProblem& problem) { return !problem.costsFile; });
}

std::string describe(const TableProblem& problem) {
    std::string place = problem.file;
    if (!problem.id.empty()) place += ", " + problem.id;
    if (!problem.field.empty()) place += ", " + problem.field;
    return place + ": " + problem.problem;
}

}  // namespace vandrel
