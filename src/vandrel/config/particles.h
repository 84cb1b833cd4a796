#pragma once

#include "quarlo/map/DrawableDescription.h"

#include <map>
#include <string>

namespace vandrel {

class TableFolder;

/// Effects by their names.
[[nodiscard]] std::map<std::string, quarlo::DrawableDescription> loadParticles(TableFolder& tables);

}  // namespace vandrel
