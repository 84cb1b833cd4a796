#pragma once

#include "quarlo/map/MapObjectDescription.h"
#include "vandrel/config/reading/Catalogue.h"

#include <string>

namespace vandrel {

class TableFolder;

/// A kind of key that lies on the streets and pays for floats.
struct KeyRecord : quarlo::MapObjectDescription {
    std::string id;
    std::string texture;
};

[[nodiscard]] Catalogue<KeyRecord> loadKeys(TableFolder& tables);

}  // namespace vandrel
