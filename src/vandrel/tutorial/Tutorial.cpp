#include "vandrel/tutorial/Tutorial.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/device/Host.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/tutorial/TutorialTaskWrapper.h"

#include <utility>

namespace vandrel {

Tutorial::Tutorial() {
    if (quarlo::host().tutorial) _explanations.emplace();
    quarlo::achievementService().tasks.wrap = [](quarlo::TaskPointer task,
                                                 const quarlo::Json& settings) -> quarlo::TaskPointer {
        std::vector<Step> steps = readSteps(settings);
        if (steps.empty()) return task;
        return std::make_shared<TutorialTaskWrapper>(std::move(task), std::move(steps));
    };
    structureUpgrader().getTutorialTime = []() -> std::optional<double> {
        if (quarlo::achievementService().isQuestCompleted(tables().quests.constructionTimerFtueId)) return {};
        return player().getPermanentTriggerNumber(PermanentTriggers::USE_FULL_CONSTRUCTION_TIME);
    };
}

Tutorial::~Tutorial() {
    // Steps hold screens.
    quarlo::achievementService().stop();
    quarlo::achievementService().clear();
}

}  // namespace vandrel
