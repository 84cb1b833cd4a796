#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

struct GameTables;

// What the server's configuration says of single structures and floats. Each entry replaces the whole record
// but for what a server can't know, such as its looks.

void mergeStructures(const pelk::Json& configuration, GameTables& tables);
void mergeFloats(const pelk::Json& configuration, GameTables& tables);

}  // namespace vandrel
