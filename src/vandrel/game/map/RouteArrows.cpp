#include "vandrel/game/map/RouteArrows.h"

#include "vandrel/game/base/tables.h"

namespace vandrel {

RouteArrows::~RouteArrows() {
    for (const auto& [way, look] : _looks) {
        for (const Arrow& arrow : look.made) arrow->destroy();
    }
}

RouteArrows::Arrow RouteArrows::place(quarlo::Cell cell, int from, int to) {
    const MapSettings& settings = tables().map;
    const auto drawn = settings.designIndicators.arrows.find({from, to});
    if (drawn == settings.designIndicators.arrows.end()) return nullptr;

    Look& look = _looks[drawn->first];
    if (look.shown == look.made.size()) {
        look.made.push_back(std::make_shared<RoadDesignElement>(
            _map.getObjectLayer(), _map, RoadDesignElement::Type::roadIndicator, drawn->second));
        look.made.back()->setPriority(_map.getBackground().getOrder() + 40);
    }
    const Arrow& arrow = _shown.emplace_back(look.made[look.shown++]);
    arrow->show();
    arrow->setPos(cell);
    return arrow;
}

void RouteArrows::clear() {
    for (const Arrow& arrow : _shown) arrow->hide();
    for (auto& [way, look] : _looks) look.shown = 0;
    _shown.clear();
}

}  // namespace vandrel
