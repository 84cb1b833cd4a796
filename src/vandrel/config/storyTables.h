#pragma once

#include "vandrel/config/BookMission.h"
#include "vandrel/config/BookTables.h"
#include "vandrel/config/ParadeMissionRecord.h"

#include <vector>

namespace vandrel {

class TableFolder;

// The story that leads through the game: the book's chapters, their missions and those of the city.
[[nodiscard]] BookTables loadBook(TableFolder& tables);
[[nodiscard]] std::vector<BookMissionRecord> loadBookMissions(TableFolder& tables);
[[nodiscard]] std::vector<ParadeMissionRecord> loadParadeMissions(TableFolder& tables);

}  // namespace vandrel
