#include "vandrel/config/reading/TableReport.h"

namespace vandrel {

std::string describe(const TableProblem& problem) {
    std::string place = problem.file;
    if (!problem.id.empty()) place += ", " + problem.id;
    if (!problem.field.empty()) place += ", " + problem.field;
    return place + ": " + problem.problem;
}

}  // namespace vandrel
