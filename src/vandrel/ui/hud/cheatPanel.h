#pragma once

#include "vandrel/game/base/Message.h"

namespace vandrel {

/// Gives whatever it takes weeks to earn. For developers.
[[nodiscard]] Message cheatPanel();

}  // namespace vandrel
