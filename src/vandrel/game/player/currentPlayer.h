#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace vandrel {

class FriendManager;
class SectionInventory;
class Settings;
class TechTree;

// What most rules ask about the current player, for those who need no more of `Player.h`.

/// Whether one of `PermanentTriggers` is set.
[[nodiscard]] bool hasTrigger(std::string_view name);
[[nodiscard]] bool hasCompletedFTUETask(const std::string& task);
[[nodiscard]] int playerLevel();
/// Whether the player visits a friend's city.
[[nodiscard]] bool isGuesting();
/// That friend's id.
[[nodiscard]] const std::optional<std::string>& guestId();

[[nodiscard]] FriendManager& friendManager();
[[nodiscard]] TechTree& techTree();
[[nodiscard]] SectionInventory& sectionInventory();
[[nodiscard]] Settings& playerSettings();

}  // namespace vandrel
