#pragma once

#include "quarlo/rig/TouchActions.h"

#include <string>
#include <vector>

namespace quarlo {

class Skeleton;
struct RigSettings;

/// What a screen asks of its skeleton and never gets: slots, tags and animations that the file doesn't have,
/// texts that would show their tag, pictures that are missing. Each as "slot cancel_icn".
[[nodiscard]] std::vector<std::string> findMistakes(const RigSettings& rig, const Skeleton& skeleton,
                                                    const SlotActions* touches);

}  // namespace quarlo
