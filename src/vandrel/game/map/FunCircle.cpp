#include "vandrel/game/map/FunCircle.h"

#include "vandrel/game/Game.h"

namespace vandrel {

FunCircle::FunCircle(std::shared_ptr<pelk::Layer> coloringLayer) : GameObject(std::move(coloringLayer)) {
    loadConfig("fun_circle", tables().overlays.funCircle);
}

void FunCircle::setVisibility(double alpha) {
    constexpr double seconds = 0.5;
    const auto a = static_cast<float>(alpha);
    _fade.stop();
    _fade = getProp().seekColor({a, a, a, a}, seconds);
}

}  // namespace vandrel
