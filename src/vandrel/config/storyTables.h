#pragma once

#include "vandrel/config/BookMission.h"
#include "vandrel/config/BookTables.h"
#include "vandrel/config/ParadeMissionRecord.h"
#include "vandrel/config/QuestTables.h"

#include <vector>

namespace vandrel {

class TableFolder;

// What leads through the game: the book's chapters, their missions, those of the city, and quests.
[[nodiscard]] BookTables loadBook(TableFolder& tables);
[[nodiscard]] std::vector<BookMissionRecord> loadBookMissions(TableFolder& tables);
[[nodiscard]] std::vector<ParadeMissionRecord> loadParadeMissions(TableFolder& tables);
[[nodiscard]] QuestTables loadQuests(TableFolder& tables);

}  // namespace vandrel
