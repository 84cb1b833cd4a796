#include "vandrel/game/map/structures/Banner.h"

#include "quarlo/map/Map.h"

#include <algorithm>

namespace vandrel {

void Banner::setPriority(double priority) {
    Improvement::setPriority(priority);
    _passing = getPriority();
    if (getMap()) {
        quarlo::forEachCell(getCellPos(), getCellSize(), [this](quarlo::Cell cell) {
            _passing = std::max(_passing, getMap()->getCellPriority(cell).value_or(0));
        });
    }
    const std::pair<const char*, double> parts[] = {
        {"back", getPriority() - 30}, {"front", _passing + 500}, {"top", _passing + 10000}};
    for (const auto& [id, place] : parts) {
        if (quarlo::DrawnLayer* const layer = findLayer(id)) layer->skeleton()->setPriority(place);
    }
}

}  // namespace vandrel
