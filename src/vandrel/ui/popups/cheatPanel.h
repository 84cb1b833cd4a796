#pragma once

#include "vandrel/game/Message.h"

namespace vandrel {

/// Gives whatever it takes weeks to earn. For developers.
[[nodiscard]] Message cheatPanel();

}  // namespace vandrel
