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

/// Where it shall stand, and who looks at it.
struct GuestGround {
    quarlo::MapGeometry geometry;
    int version = 0;  ///< of this app; 0 when it has none
};

/// `save`: as the server sends it. Anybody may have written it. A large one takes long, so any thread may
/// read it.
[[nodiscard]] std::variant<GuestCity, NoVisit> readGuestCity(const std::string& userId,
                                                             const std::string& save,
                                                             const GuestGround& ground);

}  // namespace vandrel
