#include "vandrel/tutorial/Step.h"

#include "quarlo/log/Logger.h"
#include "vandrel/config/reading/TableReport.h"
#include "vandrel/config/reading/TableRow.h"

namespace vandrel {

static constinit const quarlo::Logger stepLog("vandrel.tutorial.Step");

static void readFields(TableRow& row, Step& step) {
    readFields(row, step.touches);
    readFields(row, step.camera);
    readFields(row, step.speech);
    readFields(row, step.pointing);
    readFields(row, step.mapArrow);
    readFields(row, step.swipe);
    readFields(row, step.parade);
    readFields(row, step.placement);
    readFields(row, step.town);
    readFields(row, step.progress);
    readFields(row, step.magazine);
    row.read({{"hideQuestsPopup", step.canHideQuestsPopup},
              {"screen", step.screen},
              {"ends_without", step.endsWithout}});
}

std::vector<Step> readSteps(quarlo::PartSettings& task) {
    std::vector<Step> steps;
    const Json* list = task.find("tutorial");
    if (!list) return steps;
    if (!list->is_array()) task.refuse("tutorial", "is no list");
    TableReport report;
    for (const Json& entry : *list) {
        TableRow row(entry, task.place(), "tutorial " + std::to_string(steps.size() + 1), report);
        readFields(row, steps.emplace_back());
        (void)row.finish();
    }
    for (const TableProblem& problem : report) stepLog.error(describe(problem));
    return steps;
}

}  // namespace vandrel
