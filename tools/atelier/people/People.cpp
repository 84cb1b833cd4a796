#include "atelier/people/People.h"

#include "atelier/people/Sheets.h"

namespace atelier {

std::vector<Job> peopleJobs(const Art&) { return {}; }

std::vector<Sheet> peopleSheets(const Art&) { return {people::figureSheet(), people::castSheet()}; }

}  // namespace atelier
