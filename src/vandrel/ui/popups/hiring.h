#pragma once

#include "vandrel/game/base/Message.h"

#include <optional>

namespace vandrel {

/// What the player is told instead of being offered another builder.
[[nodiscard]] std::optional<Message> whyNotHireBuilder();

}  // namespace vandrel
