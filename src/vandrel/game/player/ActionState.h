#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>

namespace vandrel {

/// The open screen, which a restart opens again: one of `ActionStates`, and what it needs.
struct ActionState {
    std::optional<std::string> state;
    pelk::Json info;
};

/// The current player's.
[[nodiscard]] const ActionState& actionState();
void setActionState(std::optional<std::string> state = {}, pelk::Json info = {});

}  // namespace vandrel
