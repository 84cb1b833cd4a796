#pragma once

#include <functional>

namespace vandrel {

/// For what comes without being asked for: a friend's question, a prize, a reminder, an explanation. Does it
/// once the player has a moment, one after the other; `TownDoor` says when that is.
///
/// `atHome` waits through a visit, and ends with the player's city: when another copy of it or another
/// account comes. `here` is about the town on the map, also a friend's, and ends with it.
enum class Where { atHome, here };
void whenTownIsFree(std::function<void()> work, Where where = Where::atHome);

/// For who has come in and stays a while, such as a reminder: whether the player still has that moment.
[[nodiscard]] bool isTownFree(Where where = Where::atHome);

}  // namespace vandrel
