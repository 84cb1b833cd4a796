#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

struct GameTables;

/// Adds the grey houses that the town has got since a city was saved, where nothing stands in their way:
/// stories wait for some of them. Both are saves; `firstCity` is what a new player begins with.
void addNewHouses(pelk::Json& save, const pelk::Json& firstCity, const GameTables& tables);

}  // namespace vandrel
