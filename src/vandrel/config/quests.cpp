#include "vandrel/config/quests.h"

#include "vandrel/config/reading/TableFolder.h"

#include <string>

namespace vandrel {

static void readFields(TableRow& row, QuestRow& quest) {
    int icon = 0;
    row.require({{"title", quest.title}, {"icon", icon}, {"task", quest.task}});
    row.requireText("description", quest.title.key + "_DESC", quest.description);
    row.read({{"priority", quest.priority},
              {"level", quest.level},
              {"after", quest.after},
              {"coins", quest.coins},
              {"gems", quest.gems},
              {"external_ids", quest.externalIds}});
    quest.icon = "ui/icons/quests/quest_" + std::string(icon < 10 ? "0" : "") + std::to_string(icon) + ".png";
}

static void readFields(TableRow& row, QuestTables& tables) {
    row.require({{"max_quests", tables.maxQuests},
                 {"ftueId", tables.ftueId},
                 {"constructionTimerFtueId", tables.constructionTimerFtueId},
                 {"highscoresEnabledId", tables.highscoresEnabledId},
                 {"storeUnlockFtueId", tables.storeUnlockFtueId},
                 {"chatOpenedFtueId", tables.chatOpenedFtueId},
                 {"quests", tables.quests}});
}

/// The quests of the tutorial stand in a file of their own. Whoever plays without it begins with them
/// completed.
QuestTables loadQuests(TableFolder& tables) {
    auto quests = tables.readSettings<QuestTables>("quests.json");
    for (const QuestRow& quest : tables.readCatalogue<QuestRow>("tutorial.json")) {
        quests.completedAtStart.push_back(quest.id);
        (void)quests.quests.add(quest);
    }
    return quests;
}

}  // namespace vandrel
