#include "pelk/scene/Camera2D.h"
#include "pelk/scene/Node.h"

namespace pelk {
namespace {

double between(double from, double to, double part) { return from + (to - from) * part; }

Vec2 between(Vec2 from, Vec2 to, double part) { return from + (to - from) * part; }

Color between(Color from, Color to, double part) {
    const auto p = static_cast<float>(part);
    return {from.r + (to.r - from.r) * p, from.g + (to.g - from.g) * p, from.b + (to.b - from.b) * p,
            from.a + (to.a - from.a) * p};
}

}  // namespace

Move Node::startMove(double seconds, Easing easing, std::function<void(double part)> apply) {
    if (!_alive) _alive = std::make_shared<char>();
    return moves().start(seconds, easing, _alive, std::move(apply));
}

Move Node::seekLoc(Vec2 loc, double seconds, Easing easing) {
    return startMove(seconds, easing,
                     [this, from = _loc, loc](double part) { setLoc(between(from, loc, part)); });
}

Move Node::moveLoc(Vec2 step, double seconds, Easing easing) { return seekLoc(_loc + step, seconds, easing); }

Move Node::seekScl(Vec2 scale, double seconds, Easing easing) {
    return startMove(seconds, easing,
                     [this, from = _scl, scale](double part) { setScl(between(from, scale, part)); });
}

Move Node::seekColor(Color color, double seconds, Easing easing) {
    return startMove(seconds, easing,
                     [this, from = _color, color](double part) { setColor(between(from, color, part)); });
}

Move Camera2D::seek(Vec2 loc, double rot, double scale, double seconds, Easing easing) {
    const auto apply = [this, fromLoc = getLoc(), fromRot = getRot(), fromScl = getScl(), loc, rot,
                        scale](double part) {
        setLoc(between(fromLoc, loc, part));
        setRot(between(fromRot, rot, part));
        setScl(between(fromScl, {scale, scale}, part));
    };
    return startMove(seconds, easing, apply);
}

}  // namespace pelk
