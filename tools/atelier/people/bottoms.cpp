/*
 * Draws what a figure wears from the waist down, with kind choosing the garment and Build its
 * size. Trousers are made of two legs and a hip piece that overlap, and each leaves out its
 * outline where the other takes over, so they read as one garment. Tutu and bib belong to a
 * separate front step, which has to follow the top because the bib paints over its hem. Shoes are
 * independent of all this and are drawn one foot at a time.
 */
#include "atelier/people/wardrobe.h"

#include <array>
#include <cmath>

namespace atelier::people {

namespace {

// These kinds have no trouser legs, so drawBottomLeg skips them. Of the three, the tutu is also
// skipped by drawBottom and appears in drawBottomFront alone.
bool isSkirt(int kind) { return kind == skirt || kind == tutu || kind == longSkirt; }

// The outer edge of the trousers, which hip piece and legs share.
double hipEdge(const Build& b, double y) {
    // Gives the full hip width at y -66 and 94 percent of the part beyond legX at -50, the same
    // two points that drawBottomLeg uses for its outer side. For the normal build that is 23.7
    // narrowing to about 22.96. Change both places together or the outline gets a step at the hip.
    return b.legX + (b.hip + 1.2 - b.legX) * (1 - 0.06 * (y + 66) / 16);
}
// Hip piece and bib have a line down to -55, while the legs' line begins at -58. The 3 units of
// overlap keep the outline closed at the sides, and the bottom edge from -54 to -51 stays without
// a line.
bool isAboveCrotch(Spot spot) { return spot.y < -55; }

void drawSkirt(Brush& brush, int kind, const Build& b, Colour k) {
    const bool isLong = kind == longSkirt;
    const double waist = halfWidth(b, -74) + 1, w = b.hip + 1.2, hem = isLong ? -17 : -37,
                 out = w + (isLong ? 10 : 13);
    brush.solid(smooth({corner(-waist, -78),
                        corner(waist, -78),
                        {w + 4, -60},
                        corner(out, hem),
                        {out * 0.5, hem + 4},
                        {0, hem + 5},
                        {-out * 0.5, hem + 4},
                        corner(-out, hem),
                        {-w - 4, -60}}),
                k, {lineWidth, {5, 3}}, [&] {
                    // The folds fan out with the cloth: on a short skirt for the normal build the
                    // outer ones go from 13.0 at the hip to 22.2 below the hem.
                    for (const double x : {-0.55, 0.0, 0.55})
                        brush.stroke({{x * w, -56}, {x * out * 1.1, hem + 8}}, deep(k), 2.6);
                });
}

void drawTutu(Brush& brush, const Build& b, Colour k) {
    // The paler layer is wider and sits 7 units lower, so it has to come first to show as a rim
    // beneath the second one.
    brush.solid(cloud(0, -50, b.hip + 28, 14, 17, 0.12), pale(k));
    brush.solid(cloud(0, -57, b.hip + 21, 12, 15, 0.12), k);
}

void drawBib(Brush& brush, const Build& b, Colour k) {
    const double w = b.hip + 1.6, edge = hipEdge(b, -54);
    brush.fill(box(2 - edge, -60, 2 * edge - 4, 13), k);  // hides the hem of the top
    // Each strap is a wide dark stroke under a narrow one, leaving a 2.5 unit line on both sides.
    // The straps start at -96, just below the bib's top edge at -98, so the bib drawn next covers
    // their ends.
    for (const double s : bothSides) {
        const Shape strap{{s * 12, -96}, {s * 17, -117}};
        brush.stroke(strap, line(k), 9);
        brush.stroke(strap, k, 4);
    }
    brush.solid(smooth({corner(-15, -98),
                        corner(15, -98),
                        {18, -84},
                        corner(w, -73),
                        {w, -64},
                        corner(edge, -54),
                        corner(0, -51),
                        corner(-edge, -54),
                        {-w, -64},
                        corner(-w, -73),
                        {-18, -84}}),
                k, {lineWidth, {3.2, 0}, isAboveCrotch},
                [&] { brush.fill(box(6 - w, -66, 2 * w - 12, 20), k); });
    brush.solid(smooth({corner(-9, -88), corner(9, -88), {9, -76}, {0, -73}, {-9, -76}}), k,
                {2.6, {1.6, 1.6}});
    for (const double s : bothSides) brush.fill(disc(s * 12, -94, 2.6), pale(k));
    brush.stroke({{0, -60}, {0, -47}}, line(k), 3);
}

// How a trouser leg is cut: how much wider than the leg it is at knee and foot, and where it ends.
struct Cut {
    double knee, foot, hem;
};
Cut cutOf(int kind) {
    if (kind == shorts) return {2.6, 4, -34};
    if (kind == flares) return {1.4, 8, -11};
    return {2.6, 2.6, kind == turnedUp ? -19.0 : -11.0};
}

}  // namespace

void drawBottomLeg(Brush& brush, int kind, const Build& b, double side, Colour k) {
    if (kind == 0 || isSkirt(kind)) return;
    const Cut cut = cutOf(kind);
    // The inner side may reach at most legX - 0.3 from the leg's middle, which keeps the two legs
    // from crossing the centre. Flares on the normal build have foot = 7.8 + 8 = 15.8 outwards but
    // are held to 11 inwards.
    const double x = side * b.legX, knee = b.leg + cut.knee, foot = b.leg + cut.foot, inner = b.legX - 0.3,
                 hip = b.hip + 1.2 - b.legX;
    // Positive out points away from the body on either side, so one list of points serves both
    // legs.
    const auto at = [&](double out, double y) { return Spot{x + side * out, y}; };
    const auto edge = [&](double out, double y) { return corner(x + side * out, y); };
    brush.solid(
        smooth({edge(-inner, -66), edge(hip, -66), at(std::max(knee, hip * 0.94), -50),
                at(kind == flares ? knee : (knee + foot) / 2, -34), edge(foot, cut.hem), at(0, cut.hem + 1.6),
                edge(-std::min(foot, inner), cut.hem), at(-std::min(knee, inner), -34)}),
        k, {lineWidth, {3.2, 0.6}, [](Spot spot) { return spot.y > -58; }});
    const double half = std::min(foot, inner);
    // The cuff spans y -25 to -16.5 and therefore hides the trouser hem, whose lowest point is
    // -17.4.
    if (kind == turnedUp)
        brush.solid(box(x - half - 0.4, cut.hem - 6, 2 * half + 1.8, 8.5, 3), pale(k), {2.8, {1.6, 1.6}});
    if (kind == shorts) brush.stroke({at(3 - inner, cut.hem - 5), at(foot - 2, cut.hem - 5)}, deep(k), 2.4);
}

void drawBottom(Brush& brush, int kind, const Build& b, Colour k) {
    if (kind == 0 || kind == tutu) return;
    if (isSkirt(kind)) return drawSkirt(brush, kind, b, k);
    // Sides only: the trousers' legs go on below without a seam.
    const double w = b.hip + 1.2, waist = halfWidth(b, -74) + 1, edge = hipEdge(b, -54);
    brush.solid(smooth({corner(-waist, -78),
                        corner(waist, -78),
                        {w, -64},
                        corner(edge, -54),
                        corner(0, -51),
                        corner(-edge, -54),
                        {-w, -64}}),
                k, {lineWidth, {3.2, 0}, isAboveCrotch},
                [&] { brush.fill(box(6 - w, -62, 2 * w - 12, 20), k); });
    // This line runs 2 units past the crotch at -51, so it also parts the tops of the legs.
    brush.stroke({{0, -60}, {0, -49}}, line(k), 3);
}

void drawBottomFront(Brush& brush, int kind, const Build& b, Colour k) {
    if (kind == tutu) drawTutu(brush, b, k);
    if (kind == dungarees) drawBib(brush, b, k);
}

void drawShoe(Brush& brush, int kind, const Build& b, double side, Colour k) {
    const double x = side * (b.legX + 0.8), toe = kind == clownShoes ? 25 : 15, w = b.leg + 1.6,
                 top = kind == slippers ? -9 : -15;
    // A boot is a shaft and a band with the ordinary upper added below. The shaft ends at -4, so
    // the upper, which starts at -15 and is drawn later, covers its lower end.
    if (kind == boots) {
        brush.solid(smooth({corner(x - w + 1, -30),
                            corner(x + w - 1, -30),
                            {x + w - 1.6, -18},
                            corner(x + w - 1, -4),
                            corner(x - w + 1, -4),
                            {x - w + 1.6, -18}}),
                    k, {lineWidth, {3, 1}});
        brush.solid(box(x - w, -33, 2 * w, 6.6, 3), pale(k), {2.8, {1, 1}});
    }
    const Shape upper = smooth({corner(x - side * w, top),
                                corner(x + side * w * 0.9, top),
                                {x + side * (toe - 4), -12.5},
                                {x + side * toe, -6},
                                {x + side * (toe - 3), 0},
                                {x - side * (w - 2), 0},
                                {x - side * (w + 1.4), -6}});
    brush.solid(upper, k, {lineWidth, {2.6, 2.6}}, [&] {
        // The pale sole reaches 40 to either side, beyond even the clown shoe's toe at 25.
        if (kind != slippers) brush.fill(box(x - 40, -4.4, 80, 6), pale(k));
        if (kind == clownShoes) brush.fill(disc(x + side * 19, -8, 6), pale(k));
    });
    if (kind == trainers) brush.stroke({{x + side * 2, -12}, {x + side * 8, -10}}, pale(k), 2.6);
    if (kind != skates) return;
    // The wheels reach down to y 7.6, below the 0 on which the other shoes stand.
    for (const double wheel : {-0.6, 0.75})
        brush.solid(disc(x + side * wheel * 13, 3, 4.6), pale(k), {2.6, {1, 1}});
}

}  // namespace atelier::people
