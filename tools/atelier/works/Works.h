#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// What stands around a house from the first blow of a hammer until it is opened.
[[nodiscard]] std::vector<Job> worksJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> worksSheets(const Art& art);

}  // namespace atelier
