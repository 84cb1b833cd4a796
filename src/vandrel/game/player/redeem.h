#pragma once

#include "pelk/base/Json.h"

#include <string>

namespace vandrel {

/// Gives the player what a code is worth, saves the game, and tells it line by line. What this version
/// doesn't know is left out.
std::string redeem(const pelk::Json& rewards);

}  // namespace vandrel
