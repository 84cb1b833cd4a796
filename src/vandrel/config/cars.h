#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/map/DrawableDescription.h"
#include "vandrel/config/reading/Catalogue.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

struct CarModel {
    std::string id;  ///< part name in the cars' pictures
    pelk::Size size;
    pelk::Vec2 offset;
    std::vector<std::string> wheels;   ///< one is drawn
    std::vector<std::string> wheels2;  ///< one is drawn for the second wheel. Empty: the same as the first

    struct WheelPlace {
        pelk::Vec2 offset;
        std::optional<pelk::Vec2> extraOffset;  ///< for pictures that ask for it
        double priority = 0;
    };
    WheelPlace wheel1, wheel2;
};

struct CarWheel {
    std::string id;  ///< part name in the wheels' pictures
    pelk::Size size;
    bool shader = false;  ///< painted like the car
};

/// A palette that a car can be painted with.
struct CarPaint {
    std::string shader;  ///< "lightness" or "saturation"
    int palette = 0;
};

struct CarTables {
    double speed = 0;                  ///< cells in a second
    quarlo::DrawableDescription look;  ///< layers `wheel_1`, `wheel_2` and `car`, sized for each new car
    std::vector<CarPaint> paints;
    Catalogue<CarModel> models;
    Catalogue<CarWheel> wheels;
};

[[nodiscard]] CarTables loadCars(TableFolder& tables);

}  // namespace vandrel
