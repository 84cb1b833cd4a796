#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

struct GameTables;

/// The section `custom`: single numbers and switches of the game and of the services around it.
void mergeCustomKeys(const pelk::Json& configuration, GameTables& tables);

}  // namespace vandrel
