#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// The parade and what it meets on the streets.
[[nodiscard]] std::vector<Job> paradeJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> paradeSheets(const Art& art);

}  // namespace atelier
