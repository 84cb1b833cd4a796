#pragma once

#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableRow;

/// What the player may do while a step runs.
struct TouchSettings {
    bool canTapStreets = false, canSelect = false;
    std::string onlyStreetObject;  ///< the id of one that answers even while the others don't
    std::optional<quarlo::Cell> onlyStructure;
    bool leavesTouches = false;  ///< the rest doesn't count
    std::optional<std::vector<std::string>> touchable;
    std::vector<std::string> untouchable;
    bool locksMap = false;
};
void readFields(TableRow& row, TouchSettings& touches);

[[nodiscard]] StepEffectPointer holdTouches(const TouchSettings& settings);

}  // namespace vandrel
