#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// Copies the fonts named in art/ui/fonts.list out of Debian's packages, unchanged, each with its licence.
[[nodiscard]] Job fontJob(const Art& art);

}  // namespace atelier
