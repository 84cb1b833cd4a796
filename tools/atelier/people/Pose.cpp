/*
 * Builds poses step by step. Every method here works on a copy through changed(), so a chain of
 * calls leaves the pose it began with as it was. The ready poses at the end are such chains, begun
 * from a default Pose.
 */
#include "atelier/people/Character.h"

#include <utility>

namespace atelier::people {

namespace {

template <class Change>
Pose changed(Pose pose, const Change& change) {
    change(pose);
    return pose;
}

Pose withHand(const Pose& pose, int i, Spot place, Hand shape) {
    // Index 0 is the left hand and 1 the right, as with the feet in stepping().
    return changed(pose, [&](Pose& p) { p.hands[i] = place, p.shapes[i] = shape; });
}

}  // namespace

Pose Pose::left(double x, double y, Hand shape) const { return withHand(*this, 0, {x, y}, shape); }
Pose Pose::right(double x, double y, Hand shape) const { return withHand(*this, 1, {x, y}, shape); }

Pose Pose::stepping(Spot leftFoot, Spot rightFoot) const {
    return changed(*this, [&](Pose& p) { p.feet[0] = leftFoot, p.feet[1] = rightFoot; });
}

Pose Pose::leaning(double body, double head) const {
    return changed(*this, [&](Pose& p) { p.lean = body, p.tilt = head; });
}

Pose Pose::feels(const Face& mood) const {
    return changed(*this, [&](Pose& p) {
        // The turn has to be saved before the mood overwrites it. Thus looking(4, 2).feels(mood)
        // adds (4, 2) to the mood's own turn, while feels(mood).looking(4, 2) replaces that turn.
        const Spot turn = p.face.turn;
        p.face = mood;
        p.face.turn = p.face.turn + turn;
    });
}

Pose Pose::looking(double x, double y) const {
    return changed(*this, [&](Pose& p) { p.face.turn = {x, y}; });
}

Pose Pose::holds(Thing thing, double x, double y, double scale, double degrees) const {
    // Things add up: a second call puts another one after the first instead of replacing it.
    return changed(*this, [&](Pose& p) { p.held.push_back({std::move(thing), {x, y}, scale, degrees}); });
}

Pose Pose::raises(Thing thing, double x, double y, double scale, double degrees) const {
    return changed(*this, [&](Pose& p) { p.raised.push_back({std::move(thing), {x, y}, scale, degrees}); });
}

Pose Pose::fromBehind() const {
    return changed(*this, [](Pose& p) { p.isFromBehind = true; });
}

Pose Pose::bust() const {
    return changed(*this, [](Pose& p) { p.isBust = true; });
}

Pose walking() { return Pose().stepping({-22, -12}, {20, -5}); }
Pose running() { return Pose().stepping({-40, -26}, {32, -8}).leaning(10); }
Pose cheering() { return Pose().left(-52, -150, Hand::open).right(52, -150, Hand::open).feels(laughing); }
Pose waving() { return Pose().left(-38, -60).right(54, -146, Hand::open); }

}  // namespace atelier::people
