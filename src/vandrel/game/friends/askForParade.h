#pragma once

#include <string>

namespace vandrel {

/// Asks a friend to come and lead a parade here. `friendMarks()` tell whether it is time to ask again.
void askForParade(const std::string& friendId);

}  // namespace vandrel
