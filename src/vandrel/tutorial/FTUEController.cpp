#include "vandrel/tutorial/FTUEController.h"

#include "quarlo/achievements/AchievementService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/TargetController.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/tutorial/TutorialTaskWrapper.h"
#include "vandrel/ui/base/WindowController.h"

namespace vandrel {

namespace {

using namespace quarlo;

/// The lessons of the first hour speak one after the other, and what they are about must stay in view.
bool isLessonSpeaking() {
    return !achievementService().isQuestCompleted(tables().quests.ftueId) &&
           getTutorialController().isShowing();
}

bool canStart(const ExplanationRow& row) {
    if (TutorialTaskWrapper::DISABLE_FTUE || isLessonSpeaking() ||
        (row.notWhileGuesting && getPlayer().isGuesting()))
        return false;
    if (!row.trigger.empty() && !hasTrigger(row.trigger)) return false;
    return row.duringParade || !parade().flotilla();
}

std::shared_ptr<Achievement> create(const ExplanationRow& row) {
    return achievementService().createAchievement(
        {.id = row.id, .file = "explanations.json", .levels = {{.noNotification = true, .task = row.task}}});
}

/// Protesters may have gone home meanwhile; the next ones are explained.
bool isStillThere(const ExplanationRow& row) {
    return row.target.empty() || TargetController::getPosForTarget(row.target);
}

void explain(const ExplanationRow& row) {
    if (getPlayer().hasCompletedFTUETask(row.id) || achievementService().getAchievement(row.id) ||
        !canStart(row))
        return;
    if (const auto explanation = create(row)) achievementService().addAchievement(explanation);
}

// What the player leaves behind is explained anew when its event comes again.

void breakOff(const std::string& id) {
    const auto explanation = achievementService().getAchievement(id);
    if (!explanation) return;
    explanation->abort();
    achievementService().removeAchievement(id);
}

void breakOffAll() {
    const AchievementService::Quests underWay = achievementService().getAchievements();
    for (const auto& [id, explanation] : underWay) breakOff(id);
}

}  // namespace

FTUEController::FTUEController() {
    // Whoever writes them learns of a mistake now, not when its event comes.
    for (const ExplanationRow& row : tables().quests.explanations) (void)create(row);
    events().addEventHandler(*this);
}

void FTUEController::handleEvent(const Event& event) {
    if (event == LeavingCity::name) return breakOffAll();
    if (event == ClosedChat::name) return breakOff(GameEvents::OPEN_CHAT);
    if (!hasTrigger(PermanentTriggers::CAN_SHOW_DYNAMIC_FTUE_CASES)) return;
    if (const auto* completed = event.as<CompletedAchievement>()) {
        const std::string id = completed->quest->getId();
        if (!tables().quests.explanations.contains(id)) return;
        markAsCompleted(id);
        achievementService().removeAchievement(id);
        return;
    }
    const ExplanationRow* row = tables().quests.explanations.find(event.getName());
    if (!row) return;
    if (!row->aboutTown) return explain(*row);
    whenTownIsFree(
        [explanation = *row] {
            if (isStillThere(explanation)) explain(explanation);
        },
        Where::here);
}

void FTUEController::markAsCompleted(const std::string& id) { getPlayer().markFTUETaskAsCompleted(id); }

}  // namespace vandrel
