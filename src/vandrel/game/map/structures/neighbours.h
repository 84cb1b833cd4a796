#pragma once

#include "quarlo/map/MapObject.h"

#include <memory>
#include <vector>

namespace vandrel {

class Building;

/// What may stand within reach of an object: a little more than that, whoever wants to know asks
/// `reachesMapObject`. Distances are cells.
[[nodiscard]] std::vector<std::shared_ptr<quarlo::MapObject>> objectsNear(const quarlo::MapObject& object,
                                                                          double reach);
/// The buildings that it really reaches, itself left out.
[[nodiscard]] std::vector<std::shared_ptr<Building>> buildingsNear(const quarlo::MapObject& object,
                                                                   double reach);
/// How far any structure of the catalogue has an effect on others.
[[nodiscard]] double greatestReach();

}  // namespace vandrel
