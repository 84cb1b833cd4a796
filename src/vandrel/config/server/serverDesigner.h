#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

struct DesignerTables;

/// What clothes cost, and in which order the designer offers them. Without a list of prices all are free.
void mergeClothes(const pelk::Json& configuration, DesignerTables& designer);

}  // namespace vandrel
