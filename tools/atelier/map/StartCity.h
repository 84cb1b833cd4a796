#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace atelier {

/// The state of a new player, in the form of a saved city.
///
/// The recipe art/map/start_city.json lists, by class and catalogue id, the cells that the structures are
/// anchored on: the lowest cell of each, seen on screen. A third number chooses the look.
[[nodiscard]] std::string startCityJson(const nlohmann::json& recipe);

}  // namespace atelier
