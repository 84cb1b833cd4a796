#pragma once

#include "vandrel/config/reading/TableReport.h"

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace atelier {
class TownPlan;
}
namespace vandrel {
struct GameTables;
}

namespace townhall {

/// A neighbour's town as a saved city: the start city, where the neighbour's houses have taken the place of
/// grey ones.
///
/// `houses` lists by catalogue id the cells they are anchored on, and perhaps their look, as
/// art/map/start_city.json does. What finds no room is reported under the neighbour's name and left out.
[[nodiscard]] nlohmann::json buildTown(const std::string& neighbour, const nlohmann::json& houses,
                                       const nlohmann::json& startCity, const atelier::TownPlan& plan,
                                       const vandrel::GameTables& tables, vandrel::TableReport& report);

/// What a new mayor finds has to stand as firmly: tells which of its structures don't.
void checkStartCity(const nlohmann::json& startCity, const atelier::TownPlan& plan,
                    const vandrel::GameTables& tables, vandrel::TableReport& report);

}  // namespace townhall
