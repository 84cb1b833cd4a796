#include "vandrel/tutorial/Tutorial.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/device/Host.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/StructureUpgrader.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/tutorial/TutorialTaskWrapper.h"

#include <algorithm>
#include <utility>

namespace vandrel {

/// Whether a quest's task leads the player by the hand somewhere.
static bool hasSteps(const quarlo::Json& task) {
    if (pelk::findMember(task, "tutorial")) return true;
    const quarlo::Json* parts = pelk::findMember(task, "tasks");
    return parts && std::ranges::any_of(*parts, hasSteps);
}

Tutorial::Tutorial() {
    TutorialTaskWrapper::DISABLE_FTUE = false;
    quarlo::events().addEventHandler(*this, {DemandedUpdate::name});
    // Lessons that only count as done would leave out what they bring, for example buttons.
    quarlo::achievementService().isHeldBack = [](const quarlo::Achievement& quest) {
        if (!TutorialTaskWrapper::DISABLE_FTUE) return false;
        const QuestRow* row = tables().quests.quests.find(quest.getId());
        const auto leads = [](const QuestLevelRow& level) { return hasSteps(level.task); };
        return row && std::ranges::any_of(row->levels, leads);
    };
    quarlo::achievementService().tasks.wrap = [](quarlo::TaskPointer task,
                                                 quarlo::PartSettings& settings) -> quarlo::TaskPointer {
        std::vector<Step> steps = readSteps(settings);
        if (steps.empty()) return task;
        return std::make_shared<TutorialTaskWrapper>(std::move(task), std::move(steps));
    };
    if (quarlo::host().tutorial) _explanations.emplace();
    getStructureUpgrader().getTutorialTime = []() -> std::optional<double> {
        if (quarlo::achievementService().isQuestCompleted(tables().quests.constructionTimerFtueId)) return {};
        return getPlayer().getPermanentTriggerNumber(PermanentTriggers::USE_FULL_CONSTRUCTION_TIME);
    };
}

void Tutorial::handleEvent(const quarlo::Event&) { TutorialTaskWrapper::DISABLE_FTUE = true; }

Tutorial::~Tutorial() {
    // Steps hold screens.
    quarlo::achievementService().stop();
    quarlo::achievementService().clear();
}

}  // namespace vandrel
