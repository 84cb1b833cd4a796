#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Event.h"

#include <string>

namespace vandrel {

/// The server has answered to a code.
struct CodeAnswered {
    static constexpr const char* name = "code_answered";
    bool isGood;
    std::string text;  ///< for the player
    [[nodiscard]] quarlo::EventArgument argument() const { return isGood; }
};

/// What the player has typed.
void sendCode(const std::string& code);
/// Hands over what the code is worth, also when the player doesn't wait for the answer any more.
void hearCodeAnswer(const pelk::Json& reply);

}  // namespace vandrel
