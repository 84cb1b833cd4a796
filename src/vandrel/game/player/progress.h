#pragma once

#include <string_view>

namespace vandrel {

class FriendManager;
class Settings;
class TechTree;

// What most rules ask about the current player, for those who need no more of `Player.h`.

/// Whether one of `PermanentTriggers` is set.
[[nodiscard]] bool hasTrigger(std::string_view name);
[[nodiscard]] int playerLevel();
/// Whether the player visits a friend's city.
[[nodiscard]] bool isGuesting();

[[nodiscard]] FriendManager& friendManager();
[[nodiscard]] TechTree& techTree();
[[nodiscard]] Settings& playerSettings();

}  // namespace vandrel
