#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

struct GameTables;

// What the server's configuration says of quests and of the book.

void mergeMissionIcons(const pelk::Json& configuration, GameTables& tables);
void mergeBookMissions(const pelk::Json& configuration, GameTables& tables);
/// Rewards of the book's chapters; only while the server's switch `server_book_rewards` is on.
void mergeBookRewards(const pelk::Json& configuration, GameTables& tables);

}  // namespace vandrel
