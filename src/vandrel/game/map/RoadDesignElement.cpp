#include "vandrel/game/map/RoadDesignElement.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/streetPosition.h"

namespace vandrel {
namespace {

constexpr pelk::Color colorOf(float strength) { return {strength, strength, strength, strength}; }

}  // namespace

RoadDesignElement::RoadDesignElement(const std::shared_ptr<pelk::Layer>& layer, const quarlo::Map& map,
                                     Type type, const quarlo::DrawableDescription& look)
    : GameObject(layer), _map(map) {
    loadConfig(type == Type::pin ? "pin" : "road_indicator", look);
    hide();
}

void RoadDesignElement::show() {
    getProp().setColor(colorOf(1));
    _showing = true;
}

void RoadDesignElement::hide() {
    getProp().setColor(colorOf(0));
    _showing = false;
}

void RoadDesignElement::setIsGhost(Choice choice) {
    getProp().setColor(colorOf(choice == Choice::chosen ? 1 : choice == Choice::possible ? 0.5f : 0));
}

void RoadDesignElement::refuse() { getProp().setColor({1, 0.2F, 0.15F, 1}); }

void RoadDesignElement::setPos(quarlo::Cell cell) {
    _cell = cell;
    getProp().setLoc(_map.getGeometry().getWorldPosFromCell(cell));
}

const quarlo::DrawableDescription& arrowTo(int direction) {
    const MapSettings& settings = tables().map;
    const auto arrow = settings.designIndicators.arrows.find({wrapDir(direction + 2), direction});
    return arrow == settings.designIndicators.arrows.end() ? settings.designIndicators.start : arrow->second;
}

}  // namespace vandrel
