#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

/// The server has answered to a code: whether it was good, and what to tell the player.
inline constexpr const char* codeAnswered = "code_answered";

/// Hands over what the code is worth, also when the player doesn't wait for the answer any more.
void hearCodeAnswer(const pelk::Json& reply);

}  // namespace vandrel
