#include "vandrel/tutorial/FTUEController.h"

#include "quarlo/achievements/AchievementService.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/base/WindowController.h"

namespace vandrel {

static void readFields(TableRow& row, Explanation& explanation) {
    row.require("task", explanation.task);
    row.read({{"during_parade", explanation.duringParade},
              {"permanent_trigger", explanation.trigger},
              {"not_while_guesting", explanation.notWhileGuesting},
              {"shows_town", explanation.showsTown},
              {"waits", explanation.waits}});
}

namespace {

using namespace quarlo;

constinit const Logger logger(FTUEController::kClassName);

Catalogue<Explanation> readExplanations() {
    TableReport report;
    auto explanations = TableFolder(config().getBundlePath() + "data", report)
                            .readCatalogue<Explanation>("explanations.json");
    for (const TableProblem& problem : report) logger.error(describe(problem));
    return explanations;
}

bool canStart(const Explanation& row) {
    // The player reads something else now.
    if (tutorialStack().isShowing() || popupStack().isShowing()) return false;
    if (row.showsTown && !uiController().isTownOpen()) return false;
    if (row.notWhileGuesting && player().isGuesting()) return false;
    if (!row.trigger.empty() && !player().getPermanentTrigger(row.trigger)) return false;
    return row.duringParade || !parade().flotilla();
}

void start(const Explanation& row) {
    const auto explanation =
        Achievement::create({.id = row.id, .levels = {{.noNotification = true, .task = row.task}}});
    if (explanation) achievementService().addAchievement(explanation);
}

}  // namespace

FTUEController::FTUEController() : _explanations(readExplanations()) { events().addEventHandler(*this); }

void FTUEController::handleEvent(const Event& event) {
    if (!player().getPermanentTrigger(PermanentTriggers::CAN_SHOW_DYNAMIC_FTUE_CASES)) return;
    if (const auto* completed = event.as<CompletedAchievement>()) {
        constexpr double quiet = 120;
        const std::string id = completed->quest->getId();
        if (id == tables().quests.ftueId) _silence = pelk::after(quiet, [] {});
        if (!_explanations.contains(id)) return;
        player().markFTUETaskAsCompleted(id);
        achievementService().removeAchievement(id);
        return;
    }
    if (const Explanation* row = _explanations.find(event.getName())) explain(*row);
}

void FTUEController::explain(const Explanation& row) {
    constexpr double patience = 1;
    if (player().hasCompletedFTUETask(row.id) || achievementService().getAchievement(row.id)) return;
    // What can wait doesn't cut into the tutorial's farewell either.
    const bool isItsTurn = !row.waits || achievementService().isQuestCompleted(tables().quests.ftueId);
    if (isItsTurn && !_silence.isRunning() && canStart(row)) return start(row);
    if (!row.waits) return;
    _waiting.stop();
    _waiting = pelk::after(patience, _whileAlive([this, &row] { explain(row); }));
}

}  // namespace vandrel
