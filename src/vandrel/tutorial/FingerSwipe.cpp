#include "vandrel/tutorial/FingerSwipe.h"

#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Parade.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;

constexpr double priority = 1000000;

double slideSeconds(pelk::Vec2 way) {
    return (std::abs(way.x) + std::abs(way.y)) / 60 / FingerSwipe::SPEED_MODIFIER;
}

}  // namespace

std::vector<Cell> cornersOf(const std::vector<Cell>& way) {
    std::vector<Cell> corners;
    enum class Along { nothing, x, y } along = Along::nothing;
    for (std::size_t i = 1; i < way.size(); ++i) {
        const bool changesX = way[i].x != way[i - 1].x, changesY = way[i].y != way[i - 1].y;
        if (changesX == changesY) continue;
        const Along next = changesX ? Along::x : Along::y;
        if (std::exchange(along, next) != next) corners.push_back(way[i - 1]);
    }
    if (!way.empty()) corners.push_back(way.back());
    return corners;
}

std::shared_ptr<FingerSwipe> FingerSwipe::show(const std::vector<SwipePath>& path) {
    auto finger = std::make_shared<FingerSwipe>();
    finger->setPath(path);
    gameLoops().addMapBubble(finger);
    return finger;
}

FingerSwipe::FingerSwipe() : GameObject(getMapController().getMap().getObjectLayer()) {
    loadConfig(ID, tables().overlays.ftueFinger);
    setPriority(priority);
}

void FingerSwipe::setPath(const std::vector<SwipePath>& path) {
    _gestures.clear();
    _gesture = _point = 0;
    const quarlo::MapGeometry& geometry = getMapController().getMap().getGeometry();
    for (const SwipePath& way : path) {
        Gesture& gesture = _gestures.emplace_back(Gesture{{}, way.direction});
        for (const Cell cell : cornersOf(way.cells))
            gesture.points.push_back(geometry.getWorldPosFromCell(cell));
    }
    getProp().setLoc(gesture().points.front());
}

void FingerSwipe::update(double seconds) {
    GameObject::update(seconds);
    if (_gestures.empty()) return;
    if (_fading != Fading::no) {
        if (_fade.isDone()) endFade();
    } else if (_slide.isDone()) {
        slide();
    }
}

void FingerSwipe::fade(Fading fading) {
    _fading = fading;
    const float alpha = fading == Fading::in ? 1.0F : 0.0F;
    _fade = getProp().seekColor({alpha, alpha, alpha, alpha}, FADE_TIME, pelk::ease::linear);
}

void FingerSwipe::endFade() {
    if (_fading == Fading::out) {
        getProp().setLoc(gesture().points.front());
        _point = 0;
        return fade(Fading::in);
    }
    _fading = Fading::no;
    _gesture = (_gesture + 1) % _gestures.size();
    if (Flotilla* flotilla = parade().flotilla()) flotilla->setNextForcedDirection(gesture().direction);
}

void FingerSwipe::slide() {
    ++_point;
    const std::vector<pelk::Vec2>& points = gesture().points;
    if (_point >= points.size()) return fade(Fading::out);
    _slide = getProp().seekLoc(points[_point], slideSeconds(points[_point] - points[_point - 1]),
                               pelk::ease::softSmooth);
    if (Flotilla* flotilla = parade().flotilla())
        flotilla->setNextDirection(gesture().direction, Flotilla::Notify::no);
}

void FingerSwipe::destroy() {
    if (isDestroyed()) return;
    gameLoops().removeMapBubble(*this);
    GameObject::destroy();
}

}  // namespace vandrel
