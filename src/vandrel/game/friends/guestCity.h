#pragma once

#include "pelk/base/Json.h"
#include "quarlo/map/MapGeometry.h"
#include "vandrel/game/map/structures/City.h"

#include <memory>
#include <string>
#include <variant>

namespace vandrel {

/// A friend's city as it can stand on the map here: to be looked at, and for parades.
struct GuestCity {
    std::shared_ptr<City> city;
    pelk::Json record;  ///< what fills it
};
enum class NoVisit { damaged, tooLarge, newerVersion };

/// The map on which a friend's city is to stand, and the app that shows it.
struct GuestGround {
    quarlo::MapGeometry geometry;
    int version = 0;  ///< the app's version code; 0 when it has none
};

/// `save`: as the server sends it; it may come from anybody. It may be called on any thread, because a large
/// city takes long.
[[nodiscard]] std::variant<GuestCity, NoVisit> readGuestCity(const std::string& userId,
                                                             const std::string& save,
                                                             const GuestGround& ground);

}  // namespace vandrel
