#pragma once

#include "vandrel/tutorial/FingerSwipe.h"
#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableRow;

struct KeyOnStreet {
    std::string category;
    std::string kind;  ///< any when empty
    quarlo::Cell cell;
};

/// Shows how a parade is steered.
struct SwipeSettings {
    std::vector<SwipePath> roadPath, fingerPath;
    std::optional<int> direction;
    std::vector<KeyOnStreet> keys;
};
void readFields(TableRow& row, SwipeSettings& settings);

[[nodiscard]] StepEffectPointer showSwipe(const SwipeSettings& settings);

struct ParadeHoldSettings {
    bool pauses = false, locksSteering = false;
};
void readFields(TableRow& row, ParadeHoldSettings& settings);

[[nodiscard]] StepEffectPointer holdParade(const ParadeHoldSettings& settings);

}  // namespace vandrel
