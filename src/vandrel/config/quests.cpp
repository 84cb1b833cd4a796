#include "vandrel/config/quests.h"

#include "vandrel/config/reading/TableFolder.h"

#include <string>

namespace vandrel {

static void readFields(TableRow& row, QuestLevelRow& level) {
    if (level.description.key.empty()) row.require("description", level.description);
    row.require("task", level.task);
    row.read({{"coins", level.coins}, {"gems", level.gems}, {"no_notification", level.noNotification}});
}

/// Most quests have one level, whose fields stand among their own.
static void readFields(TableRow& row, QuestRow& quest) {
    int icon = 0;
    quest.file = row.file();
    row.requireText("title", "QUEST_" + inCapitals(quest.id), quest.title);
    row.require("icon", icon);
    if (row.has("levels")) {
        row.read("levels", quest.levels);
        if (quest.levels.empty()) row.refuse("levels", "need an entry");
    } else {
        QuestLevelRow& level = quest.levels.emplace_back();
        row.requireText("description", quest.title.key + "_DESC", level.description);
        readFields(row, level);
    }
    row.read({{"priority", quest.priority},
              {"level", quest.level},
              {"after", quest.after},
              {"external_ids", quest.externalIds},
              {"automatic_claim", quest.automaticClaim}});
    quest.icon = "ui/icons/quests/quest_" + std::string(icon < 10 ? "0" : "") + std::to_string(icon) + ".png";
}

static void readFields(TableRow& row, QuestTables& tables) {
    row.read({{"max_quests", tables.maxQuests}, {"check_quests_timer", tables.checkQuestsTimer}});
    row.require({{"ftueId", tables.ftueId},
                 {"constructionTimerFtueId", tables.constructionTimerFtueId},
                 {"highscoresEnabledId", tables.highscoresEnabledId},
                 {"storeUnlockFtueId", tables.storeUnlockFtueId},
                 {"chatOpenedFtueId", tables.chatOpenedFtueId},
                 {"achievements", tables.quests}});
}

static void readFields(TableRow& row, ExplanationRow& explanation) {
    row.require("task", explanation.task);
    row.read({{"during_parade", explanation.duringParade},
              {"about_town", explanation.aboutTown},
              {"target", explanation.target},
              {"permanent_trigger", explanation.trigger},
              {"not_while_guesting", explanation.notWhileGuesting}});
}

/// The quests of the tutorial stand in a file of their own. Whoever plays without it begins with them
/// completed.
QuestTables loadQuests(TableFolder& tables) {
    auto quests = tables.readSettings<QuestTables>("quests.json");
    for (const QuestRow& quest : tables.readCatalogue<QuestRow>("tutorial.json")) {
        quests.completedAtStart.push_back(quest.id);
        (void)quests.quests.add(quest);
    }
    quests.explanations = tables.readCatalogue<ExplanationRow>("explanations.json");
    return quests;
}

}  // namespace vandrel
