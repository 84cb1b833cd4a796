#pragma once

#include "atelier/bake/Job.h"

#include <vector>

namespace atelier {

/// Bursts of coins, confetti and dust: the effect files of art/particles and the little pictures that fly.
[[nodiscard]] std::vector<Job> effectJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> effectSheets(const Art& art);

}  // namespace atelier
