#include "vandrel/game/map/parade/FunFlights.h"

#include "quarlo/system/ImageProp.h"

#include <cmath>
#include <numbers>

namespace vandrel {
namespace {

constexpr double flight = 0.6;
constexpr double arc = 130;

}  // namespace

FunFlights::FunFlights(std::shared_ptr<pelk::Layer> layer) : _layer(std::move(layer)) {
    for (Heart& heart : _hearts) {
        quarlo::showImage(heart.picture, {.textures = {"particles/heart.png"}, .size = {70, 70}});
        heart.picture.setVisible(false);
        _layer->insert(heart.picture);
    }
}

FunFlights::~FunFlights() {
    for (Heart& heart : _hearts) _layer->remove(heart.picture);
}

void FunFlights::send(pelk::Vec2 from, pelk::Vec2 to, double priority) {
    Heart& heart = _hearts[_next];
    _next = (_next + 1) % _hearts.size();
    heart.from = from;
    heart.to = to;
    heart.part.start(0, 1, flight);
    heart.picture.setLoc(from);
    heart.picture.setScl(0);
    heart.picture.setPriority(priority);
    heart.picture.setVisible(true);
}

void FunFlights::update(double seconds) {
    for (Heart& heart : _hearts) {
        if (!heart.part.isBusy()) continue;
        const double part = heart.part.update(seconds);
        const pelk::Vec2 place = heart.from + (heart.to - heart.from) * part;
        const double height = std::sin(part * std::numbers::pi);
        heart.picture.setLoc(place + pelk::Vec2{0, arc * height});
        heart.picture.setScl(0.4 + 0.6 * height);
        heart.picture.setVisible(heart.part.isBusy());
    }
}

}  // namespace vandrel
