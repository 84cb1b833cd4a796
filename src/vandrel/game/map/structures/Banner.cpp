#include "vandrel/game/map/structures/Banner.h"

namespace vandrel {

void Banner::setPriority(double priority) {
    Improvement::setPriority(priority);
    const double own = getPriority();
    const std::pair<const char*, double> parts[] = {{"back", -30}, {"front", 500}, {"top", 10000}};
    for (const auto& [id, step] : parts) {
        if (quarlo::DrawnLayer* const layer = findLayer(id)) layer->skeleton()->setPriority(own + step);
    }
}

}  // namespace vandrel
