#pragma once

#include "atelier/bake/Job.h"

#include <vector>

namespace atelier {

/// The screens' skeletons and pictures, from the layouts and lists under art/ui.
[[nodiscard]] std::vector<Job> interfaceJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> interfaceSheets(const Art& art);

}  // namespace atelier
