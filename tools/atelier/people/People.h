/*
 * Declares the lists of jobs and sheets that show people.
 */
#pragma once

#include "atelier/bake/Job.h"

#include <vector>

namespace atelier {

[[nodiscard]] std::vector<Job> peopleJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> peopleSheets(const Art& art);

}  // namespace atelier
