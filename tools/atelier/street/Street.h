#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// What moves through the streets by itself: residents and cars, with the palettes that repaint them.
[[nodiscard]] std::vector<Job> streetJobs(const Art& art);
[[nodiscard]] std::vector<Sheet> streetSheets(const Art& art);

}  // namespace atelier
