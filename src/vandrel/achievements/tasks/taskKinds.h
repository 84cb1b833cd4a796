#pragma once

#include "quarlo/achievements/QuestKinds.h"

namespace vandrel {

using quarlo::AchievementTaskFactory;

void addCityTasks(AchievementTaskFactory& kinds);
void addParadeTasks(AchievementTaskFactory& kinds);
/// What the player does on screens, alone or with others.
void addPlayerTasks(AchievementTaskFactory& kinds);

}  // namespace vandrel
