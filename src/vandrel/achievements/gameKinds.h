#pragma once

#include "quarlo/achievements/AchievementService.h"

namespace vandrel {

struct QuestTables;

/// Teaches quests what can be done in this game: tasks in the city, in parades and among friends, player
/// levels, coins and gems.
void addGameKinds(quarlo::AchievementService& service);

/// The quests of the tables that can be done on this device, in the player's language.
[[nodiscard]] quarlo::QuestTable questTable(const QuestTables& tables);

}  // namespace vandrel
