#pragma once

namespace quarlo {

class AchievementService;

/// What quests of every game can be made of: groups and sequences of tasks, touches, events, other quests.
void addFrameworkKinds(AchievementService& service);

}  // namespace quarlo
