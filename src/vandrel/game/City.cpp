#include "vandrel/game/City.h"

#include "vandrel/game/Game.h"

namespace vandrel {

std::shared_ptr<Structure> City::structureAt(quarlo::Cell cell) const {
    if (game().city.get() != this) return nullptr;
    return std::dynamic_pointer_cast<Structure>(mapController().getMap().getObjectOnCell(cell));
}

}  // namespace vandrel
