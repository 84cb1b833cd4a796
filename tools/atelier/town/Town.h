#pragma once

#include "atelier/bake/Job.h"

#include <vector>

namespace atelier {

/// The buildings of the town and everything that stands still around them.
[[nodiscard]] std::vector<Job> townJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> townSheets(const Art& art);

}  // namespace atelier
