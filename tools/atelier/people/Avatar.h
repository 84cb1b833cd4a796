#pragma once

#include "atelier/bake/Job.h"

namespace atelier::people {

/// The player's figure as a skeleton, with every part that data/avatar.json lists and the pictures that
/// the designer chooses them by.
[[nodiscard]] Job avatarJob(const Art& art);
/// Its idle animations at their key moments.
[[nodiscard]] Sheet avatarSheet(const Art& art);

}  // namespace atelier::people
