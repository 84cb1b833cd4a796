#pragma once

#include "pelk/base/Json.h"
#include "pelk/time/Task.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {
class Saved;
}

namespace vandrel {

class City;

/// The outermost objects of a save, by their names in it.
using SavedRoots = std::vector<std::pair<std::string, quarlo::Saved*>>;
/// The name of `gameController()`, which holds player and city.
inline constexpr const char* gameRoot = "gameController";

// Both fill the map while the loading picture keeps moving.

/// Fills these living objects from a save, in their order.
[[nodiscard]] pelk::Task restoreGame(pelk::Json save, SavedRoots roots);
/// The player stays the same. Of the record, which is like that of `gameController()`, only the city is read.
[[nodiscard]] pelk::Task restoreCity(pelk::Json record, std::shared_ptr<City> city);

}  // namespace vandrel
