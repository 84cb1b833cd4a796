#pragma once

#include "pelk/base/Json.h"
#include "quarlo/map/Cell.h"

#include <functional>

namespace vandrel {

struct GameTables;
struct StructureRecord;

/// Whether the bare ground takes such a decoration, turned as it is.
using IsPavementFor = std::function<bool(const StructureRecord& kind, int rotation, quarlo::Cell cell)>;

/// Adds the grey houses that the town has got since a city was saved: stories wait for some of them. A
/// decoration in their way moves to the nearest free pavement; a house that would find no room for it stays
/// away. Both are saves; `firstCity` is what a new player begins with.
void addNewHouses(pelk::Json& save, const pelk::Json& firstCity, const GameTables& tables,
                  const IsPavementFor& isPavementFor);

}  // namespace vandrel
