#pragma once

#include "quarlo/achievements/QuestKinds.h"

namespace vandrel {

using TaskKinds = quarlo::QuestKinds<quarlo::AchievementTask>;

void addCityTasks(TaskKinds& kinds);
void addParadeTasks(TaskKinds& kinds);
/// What the player does on screens, alone or with others.
void addPlayerTasks(TaskKinds& kinds);

}  // namespace vandrel
