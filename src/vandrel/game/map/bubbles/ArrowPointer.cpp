#include "vandrel/game/map/bubbles/ArrowPointer.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"

namespace vandrel {
namespace {

quarlo::DrawableDescription findLook(const std::string& name) {
    const auto& looks = tables().overlays.arrowPointer;
    const auto found = looks.find(name);
    return found != looks.end() ? found->second : looks.at("ftue_arrow_s");
}

}  // namespace

ArrowPointer::ArrowPointer(std::shared_ptr<pelk::Layer> layer,
                           const std::shared_ptr<quarlo::GameObject>& target, const std::string& look,
                           std::optional<quarlo::Cell> cell, Target kind)
    : BubbleBase(std::move(layer), target, ID, findLook(look),
                 {.size = SCALE_COEFFICIENT, .sinking = MOVE_COEFFICIENT, .fades = false}),
      _kind(kind) {
    // Buildings are dimmed while something is placed, and models are half transparent.
    getProp().setColorParent(nullptr);
    if (!target && cell) setGround(getMapController().getMap().getGeometry().getWorldPosFromCell(*cell));
}

ArrowPointer::~ArrowPointer() = default;

void ArrowPointer::show() {
    const double scale = tables().overlays.arrowPointerFunCircleScale;
    if (!_funCircle && scale > 0 && _kind == Target::structure && getOwner<quarlo::MapObject>()) {
        _funCircle = std::make_unique<FunCircle>(getMapController().getMap().getColoringLayer());
        _funCircle->setScale(scale);
        _funCircle->getProp().setParent(&getProp());
        // Half-way up, so that it lights the arrow as well as the ground.
        _funCircle->getProp().setLoc({0, heightOver(getOwner<quarlo::MapObject>()->getVerticalSize()) / 2});
    }
    BubbleBase::show();
}

void ArrowPointer::hide() {
    _funCircle.reset();
    BubbleBase::hide();
}

void ArrowPointer::destroy() {
    _funCircle.reset();
    BubbleBase::destroy();
}

}  // namespace vandrel
