#pragma once

#include "atelier/bake/Job.h"

namespace atelier {

/// The player's figure with its whole wardrobe, as data/avatar.json lists it.
[[nodiscard]] Job avatarJob(const Art& art);
/// A few figures in different clothes, and every part by itself.
[[nodiscard]] Sheet avatarSheet(const Art& art);

}  // namespace atelier
