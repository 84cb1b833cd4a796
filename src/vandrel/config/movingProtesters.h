#pragma once

#include "quarlo/map/MapObjectDescription.h"

namespace vandrel {

class TableFolder;

/// Groups of the book's missions that walk about and take floats away.
struct MovingProtesterSettings {
    double speed = 0;  ///< cells in a second
    quarlo::DrawableDescription look;
};

[[nodiscard]] MovingProtesterSettings loadMovingProtesters(TableFolder& tables);

}  // namespace vandrel
