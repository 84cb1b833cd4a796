#pragma once

#include "quarlo/map/MapObject.h"

#include <memory>
#include <vector>

namespace vandrel {

class Building;

/// Objects that may lie within reach of this one, in cells. The search is coarse and finds a few too many:
/// ask `reachesMapObject` about each.
[[nodiscard]] std::vector<std::shared_ptr<quarlo::MapObject>> objectsNear(const quarlo::MapObject& object,
                                                                          double reach);
/// The buildings that it really reaches, itself left out.
[[nodiscard]] std::vector<std::shared_ptr<Building>> buildingsNear(const quarlo::MapObject& object,
                                                                   double reach);
/// How far any structure of the catalogue has an effect on others.
[[nodiscard]] double greatestReach();

}  // namespace vandrel
