/*
 * Draws a posed person and turns a player's figure into such a person. Drawing moves to the
 * person's place, then paints limbs, seat, costume parts, head and held things from back to front,
 * with arms last or, from behind, before the head. Limbs are worked out from the pose's hands and
 * feet, while clothes and hair come from the costume's callbacks. Each step asks the pose which
 * layers to show, so that one layer can be painted alone.
 */
#include "atelier/people/Character.h"

#include "atelier/people/face.h"
#include "atelier/people/wardrobe.h"

#include <cmath>
#include <utility>

namespace atelier::people {

namespace {

Colour skinOf(const Character& who) { return skins[static_cast<size_t>(who.skin)]; }
template <class Somebody>
const Build& buildOf(const Somebody& who) {
    return builds[static_cast<size_t>(who.build)];
}

// A costume may leave parts empty, and calling an empty std::function throws.
void wear(Brush& brush, const Costume::Part& part, const Pose& pose) {
    if (part) part(brush, pose);
}

// --- hands and arms

void drawFist(Brush& brush, Colour skin) {
    // The ring is twice this line and the disc hides its inner half, so 1.7 shows around the hand,
    // half of a body's line.
    brush.joined({disc(0, 0, 9.4)}, skin, lineWidth / 2);
    brush.stroke({{3, -7}, {7, -3}}, line(skin), 2.4);
}

void drawOpenHand(Brush& brush, Colour skin) {
    std::vector<Shape> fingers;
    for (const double finger : {-1.4, -0.45, 0.5, 1.45}) {
        // The square pulls the outer fingers back: -1.4 ends at x 14.6, 0.5 at 16.7.
        const Spot tip{17 - finger * finger * 1.2, finger * 7};
        fingers.push_back(tube({{3, finger * 3.6}, {11, finger * 5.4}, tip}, 3.3, 3.1));
    }
    const Shape thumb = tube({{-2, -5}, {3, -11}, {6, -15}}, 3.6, 3.1);
    // The palm goes last because bodies are painted in order, and it must cover the roots of
    // fingers and thumb.
    fingers.insert(fingers.end(), {thumb, disc(0, 0, 8.6)});
    brush.joined(fingers, skin, lineWidth / 2);
}

void drawPointingHand(Brush& brush, Colour skin) {
    brush.joined({tube({{2, -4.6}, {12, -5}, {22, -5}}, 3.9, 3.5), disc(0, 0, 9)}, skin, lineWidth / 2);
    brush.stroke(path({{8.4, 0}, {4, 1}, {3, 3}}), line(skin), 2.2);
    brush.stroke({{6.6, 4.6}, {3, 5}}, line(skin), 2.2);
}

// The hand goes on where the arm points; its thumb lies on the inner side.
void drawHand(Brush& brush, const Character& who, Spot place, Spot along, Hand shape, double side) {
    // A hand that points left is turned by about 180 degrees, which would put it upside down;
    // mirroring it first keeps the finger on the upper side. The other hands are mirrored by the
    // arm they belong to.
    const double thumb = shape == Hand::pointing ? std::copysign(1, along.x) : side;
    brush.at(place.x, place.y, 0.62 + buildOf(who).cap * 0.05, std::atan2(along.y, along.x) * 180 / pi, [&] {
        brush.pen().scaled(1, thumb, [&] {
            if (shape == Hand::fist) drawFist(brush, skinOf(who));
            if (shape == Hand::open) drawOpenHand(brush, skinOf(who));
            if (shape == Hand::pointing) drawPointingHand(brush, skinOf(who));
        });
    });
}

std::vector<Spot> wayOfArm(Spot joint, Spot hand, double side) {
    const Spot way = hand - joint;
    // A way of (40, 30) counts as sideways, since 30 < 48, and the elbow's sign follows the
    // direction of x. On steeper ways it follows the side of the body and changes over when the
    // hand rises above the joint.
    const bool isSideways = std::abs(way.y) < std::abs(way.x) * 1.2;  // then the elbow hangs down
    const double elbow = isSideways ? (way.x > 0 ? 1 : -1) : way.y > 0 ? -side : side;
    // The length grows with the reach, so a near hand doesn't fold a full arm: a distance of 30
    // gives 45, and from about 38 on it stays at 54.
    return bent(joint, hand, std::min(54.0, 12 + 1.1 * std::hypot(way.x, way.y)), elbow);
}

void drawActingArm(Brush& brush, const Character& who, const Pose& pose, int i) {
    const Build& build = buildOf(who);
    const double side = i ? 1 : -1, cap = build.cap;
    // Lies 2 inside the chest's edge, so that arm and torso overlap.
    const Spot joint{side * (build.chest - 2), shoulder.y + 2};
    const std::vector<Spot> way = wayOfArm(joint, pose.hands[i], side);
    const Shape middle = path(way);
    // No line around the joint: the arm melts into the torso.
    const Finish finish{lineWidth - 0.5, {2.6, 2.8}, [=](Spot spot) {
                            return std::hypot(spot.x - joint.x, spot.y - joint.y) > cap + 3 ||
                                   spot.y > joint.y + 5;
                        }};
    if (pose.shows(bodyLayer)) {
        brush.limb(tube(way, cap - 1, cap * 0.78 - 1), skinOf(who), finish);
        // The last stretch of the smoothed path gives the hand its direction, so path must return
        // at least five points here.
        drawHand(brush, who, pose.hands[i], middle.back() - middle[middle.size() - 5], pose.shapes[i], side);
        // Flat skin without line or rim goes over the first 84 percent, so the limb's shading
        // doesn't show there. It comes after the hand and must stay so to cover what the hand lays
        // over the arm.
        brush.solid(tube(part(way, 0, 0.84), cap * 0.78, cap * 0.7), skinOf(who), {0, {0, 0}});
    }
    if (who.sleeve <= 0 || !pose.shows(topLayer)) return;
    // Short sleeves end wide, long ones close to the wrist: 0.42 of the arm ends at cap + 1.6,
    // 0.84 at cap + 0.2.
    brush.limb(tube(part(way, 0, who.sleeve), cap + 1, cap + (who.sleeve < 0.6 ? 1.6 : 0.2)), who.cloth,
               finish);
}

// --- legs

void drawActingShoe(Brush& brush, Spot foot, double side, Colour colour) {
    // The resting feet at (12, -5) and (-12, -5) stay below both limits, so their toes point
    // outwards. A foot at x 30 counts as walking and points to the right, whichever leg it is.
    const bool isWalking = std::abs(foot.y) > 8 || std::abs(foot.x) > 26;
    const double toe = isWalking ? 1 : side;  // walking feet point ahead
    brush.solid(smooth({{foot.x - toe * 10, foot.y - 8},
                        {foot.x + toe * 6, foot.y - 9},
                        {foot.x + toe * 17, foot.y - 2},
                        {foot.x + toe * 15, foot.y + 5},
                        {foot.x - toe * 9, foot.y + 5}}),
                colour, {lineWidth, {2.6, 2.6}});
}

void drawActingLeg(Brush& brush, const Character& who, const Pose& pose, int i) {
    const double side = i ? 1 : -1;
    const Spot foot = pose.feet[i];
    const Build& build = buildOf(who);
    const double width = build.leg + 1.2;
    // A foot lifted above -30 near the middle rests on the other leg, so its knee turns by side.
    // Otherwise both knees bend the same way.
    const bool isOnOtherKnee = foot.y < -30 && std::abs(foot.x) < 20;
    // The path ends 6 above the foot. At rest that is -11, which is 49 below the hip at -60, the
    // same as the length passed on; a raised foot comes nearer and bends the knee.
    const std::vector<Spot> way =
        bent({side * build.legX, -60}, foot + Spot{0, -6}, 49, isOnOtherKnee ? -side : -1);
    if (pose.shows(bodyLayer)) {
        brush.solid(tube(way, width, width * 0.86), skinOf(who), {lineWidth, {3, 0.6}});
        drawActingShoe(brush, foot, side, who.shoes);
    }
    if (who.trouser <= 0 || !pose.shows(legsLayer)) return;
    // Wider than the leg at both ends, so that no skin shows beside the cloth.
    brush.solid(tube(part(way, 0, who.trouser), width + 2.6, width + 1.6), who.legs, {lineWidth, {3.2, 0.6}});
}

void drawSeat(Brush& brush, const Character& who, bool isBust) {
    const Build& b = buildOf(who);
    const double leg = b.legX + b.leg + 1.2;
    // Below -58 the line is left out, so the seat runs into the trouser legs without a seam. A
    // bust has no legs to join and is lined there too.
    brush.solid(smooth({corner(-b.waist, -76),
                        corner(b.waist, -76),
                        {b.hip + 2, -62},
                        {leg, -50},
                        {0, -47},
                        {-leg, -50},
                        {-b.hip - 2, -62}}),
                who.legs, {lineWidth, {3, 1}, [=](Spot spot) { return isBust || spot.y < -58; }});
}

// --- head

// Leaves the nape free.
void drawBackOfHead(Brush& brush, Colour hair) {
    brush.solid(smooth({corner(-42, 8),
                        {-45, -10},
                        {-34, -36},
                        {0, -45},
                        {34, -36},
                        {45, -10},
                        corner(42, 8),
                        {26, 15},
                        {0, 19},
                        {-26, 15}}),
                hair, {lineWidth, {5, 5}});
}

void drawBareHead(Brush& brush, const Character& who, const Pose& pose) {
    const double turn = pose.face.turn.x;
    for (const double side : bothSides) {
        // A turn of 10 hides the ear on the right, since 10 is not below 9, and keeps the left
        // one. Ears come before the head, which covers their inner part.
        if (side * turn < 9)
            brush.solid(disc(side * 42 - turn * 0.3, 7, 7.6), skinOf(who), {lineWidth, {2, 2}});
    }
    const Shape head = headShape();
    brush.solid(head, skinOf(who), {lineWidth, {4, 4.4}});
    if (pose.isFromBehind) return;
    // The head clips the face, so features shifted by a turn can't spill over its edge. A beard
    // may pass that edge and gets a box instead.
    brush.inside(who.has(beard) ? box(-60, -60, 120, 130) : head, [&] { drawFace(brush, who, pose.face); });
}

void drawActingHead(Brush& brush, const Character& who, const Pose& pose) {
    if (pose.shows(bodyLayer)) drawBareHead(brush, who, pose);
    if (pose.isFromBehind && pose.shows(hairLayer)) drawBackOfHead(brush, who.hair);
    wear(brush, who.costume.head, pose);
}

void drawThings(Brush& brush, const std::vector<Pose::Held>& things) {
    for (const Pose::Held& held : things) {
        brush.at(held.place.x, held.place.y, held.scale, held.degrees, [&] { held.thing(brush); });
    }
}

void drawEverything(Brush& brush, const Character& who, const Pose& pose) {
    const auto onHead = [&](const Brush::Drawing& draw) {
        // Tilts around the neck, then moves the origin to the head's middle, around which all head
        // parts are drawn.
        brush.at(neck.x, neck.y, 1, pose.tilt, [&] { brush.at(0, headMiddle.y - neck.y, 1, 0, draw); });
    };
    const auto drawArms = [&] {
        for (const int i : {0, 1}) drawActingArm(brush, who, pose, i);
    };
    drawThings(brush, pose.raised);
    onHead([&] { wear(brush, who.costume.behindHead, pose); });
    wear(brush, who.costume.behindBody, pose);
    if (!pose.isBust) {
        for (const int i : {0, 1}) drawActingLeg(brush, who, pose, i);
    }
    // Follows the legs, so that it covers their upper ends. Skirts have a trouser share of 0 and
    // are drawn by the costume's body part instead.
    if (who.trouser > 0 && pose.shows(legsLayer)) drawSeat(brush, who, pose.isBust);
    wear(brush, who.costume.body, pose);
    wear(brush, who.costume.neck, pose);
    if (pose.isFromBehind) drawArms();
    onHead([&] { drawActingHead(brush, who, pose); });
    drawThings(brush, pose.held);
    // Seen from the front, hands lie over body, head and held things, so that they grip what is
    // held.
    if (!pose.isFromBehind) drawArms();
}

}  // namespace

void act(Brush& brush, double x, double y, double scale, const Character& who, const Pose& pose) {
    // The origin lies between the feet, so a lean pivots on the ground.
    brush.at(x, y, scale, pose.lean, [&] { drawEverything(brush, who, pose); });
}

void groundShadow(Brush& brush, double x, double y, double halfWidth) {
    // A half width of 50 moves the shadow 4 to the right and makes it 8.5 high on either side of
    // y.
    brush.fill(oval(x + halfWidth * 0.08, y, halfWidth, halfWidth * 0.17), fade(ink, 0.18));
}

// --- anybody

namespace {

// Shares of arm and leg that the figure's clothes cover, by their kind.
constexpr double sleeveOfTop[topCount] = {0.42, 0.84, 0.84, 0.42, 0.84, 0, 0.84, 0.84, 0.6, 0.84};
// Indexed by the enum's value minus one, so both tables must keep the order of Top and Bottom. A 0
// here also marks a skirt: clothes then draws it, and no trouser legs or seat appear.
constexpr double legOfBottom[bottomCount] = {0.92, 0.5, 0.92, 0, 0.92, 0, 0, 0.8};

Costume::Part hairAndHatBehind(const Figure& figure) {
    // The figure is captured by value, so the part still works when the caller's figure is gone.
    return [figure](Brush& brush, const Pose& pose) {
        if (pose.shows(hatLayer)) drawHatBack(brush, figure.hat);
        if (pose.isFromBehind || !pose.shows(hairLayer)) return;
        drawHair(brush, figure.hair, HairLayer::back, figure.hairColour);
        // Hair alone is laid over the body, so what the body hides must be gone.
        if (pose.shows(bodyLayer)) return;
        brush.erase(headShape());
        // The origin is at the head's middle here; this moves it back between the feet, where the
        // torso has its coordinates.
        brush.at(0, -headMiddle.y, 1, 0, [&] { brush.erase(torso(buildOf(figure), 6, -40)); });
    };
}

void drawTopWithTrim(Brush& brush, const Figure& figure, bool isFromBehind) {
    drawTop(brush, figure.top, buildOf(figure), figure.topColour);
    if (!isFromBehind && figure.scarf != mayorsSash) drawTopTrim(brush, figure.top, buildOf(figure));
}

Costume::Part clothes(const Figure& figure) {
    return [figure](Brush& brush, const Pose& pose) {
        const Build& build = buildOf(figure);
        const bool isSkirt = legOfBottom[figure.bottom - 1] == 0;
        if (pose.shows(bodyLayer)) brush.solid(torso(build, 0, -58), skins[static_cast<size_t>(figure.skin)]);
        // Before the top, which overlaps the waist; the bottom's front part follows after it.
        if (pose.shows(legsLayer) && isSkirt) drawBottom(brush, figure.bottom, build, figure.bottomColour);
        if (pose.shows(topLayer)) drawTopWithTrim(brush, figure, pose.isFromBehind);
        if (pose.shows(legsLayer)) drawBottomFront(brush, figure.bottom, build, figure.bottomColour);
        if (pose.shows(scarfLayer))
            (pose.isFromBehind ? drawScarfFromBehind : drawScarf)(brush, figure.scarf, build);
    };
}

Costume::Part wings(const Figure& figure) {
    return [figure](Brush& brush, const Pose& pose) {
        if (pose.shows(topLayer)) drawTopBack(brush, figure.top, figure.topColour);
    };
}

void drawHairFromBehind(Brush& brush, const Figure& figure) {
    if (showsCrown(figure.hat)) drawHair(brush, figure.hair, HairLayer::crown, figure.hairColour);
    drawBackOfHead(brush, figure.hairColour);
    // Back hair lies over the head when seen from behind, and is mirrored because left and right
    // change places.
    brush.flipped([&] { drawHair(brush, figure.hair, HairLayer::back, figure.hairColour); });
}

void drawHairFromTheFront(Brush& brush, const Figure& figure) {
    drawHair(brush, figure.hair, HairLayer::fringe, figure.hairColour);
    if (showsCrown(figure.hat)) drawHair(brush, figure.hair, HairLayer::crown, figure.hairColour);
}

Costume::Part hairAndHat(const Figure& figure) {
    return [figure](Brush& brush, const Pose& pose) {
        if (pose.shows(hairLayer))
            (pose.isFromBehind ? drawHairFromBehind : drawHairFromTheFront)(brush, figure);
        if (!pose.shows(hatLayer)) return;
        // Glasses belong to the hat's layer and go beneath the hat.
        if (!pose.isFromBehind) drawGlasses(brush, figure.glasses);
        drawHat(brush, figure.hat);
    };
}

}  // namespace

// Top and bottom count from 1, so 0 would index before the tables. The costume's neck part stays
// empty, because clothes draws the scarf.
Character dressed(const Figure& figure, unsigned features) {
    return {.name = {},
            .build = figure.build,
            .skin = figure.skin,
            .hair = figure.hairColour,
            .cloth = figure.topColour,
            .legs = figure.bottomColour,
            .shoes = figure.shoeColour,
            .iris = figure.iris,
            .sleeve = sleeveOfTop[figure.top - 1],
            .trouser = legOfBottom[figure.bottom - 1],
            .features = features,
            .costume = {.behindHead = hairAndHatBehind(figure),
                        .behindBody = wings(figure),
                        .body = clothes(figure),
                        .head = hairAndHat(figure)}};
}

}  // namespace atelier::people
