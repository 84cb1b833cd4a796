/*
 * Builds two puppets, a bench whose company changes and a band of three, from pictures drawn in
 * code and the animations that move them. chatBench walks through looks and views, and for each
 * pair it hangs up a picture drawn by drawBench and adds an animation of the same name to show it.
 * streetBand gives each musician a bone at the feet, draws person and instrument as one picture,
 * and puts the bouncing and the rising notes into one shared animation. Drawings count y downwards
 * and bones count it upwards, hence the minus sign where a projected point places a bone.
 */
#include "atelier/town/decor/company.h"

#include "atelier/bake/cycle.h"
#include "atelier/draw/Solid.h"
#include "atelier/people/Passer.h"
#include "atelier/town/bits/Plants.h"

#include <cmath>

namespace atelier {
namespace {

// Where somebody on the bench looks, as the animations name it.
struct View {
    const char* name;
    Point towards;  // in cells
};
constexpr View views[] = {
    {"northeast", {0, 1}}, {"northwest", {-1, 0}}, {"southeast", {1, 0}}, {"southwest", {0, -1}}};

// Looks run from 0 up to and including this number. Look 0 is empty, 1 seats one guest, 2 seats
// three, 3 and 4 seat two. With the last look drawn in two views only, that makes 4 * 4 + 2 = 18
// pictures.
constexpr int guestLooks = 4;  // the fifth look, a couple in love, only turns its back
constexpr double seatHeight = 0.24, backHeight = 0.6;

// The viewer stands towards positive x and negative y. Northeast gives 0 - 1 and northwest -1 - 0,
// both below zero; the two southern views give 1.
bool isSeenFromBehind(const View& view) { return view.towards.x - view.towards.y < 0; }

// A board along the bench, from one depth to another: 0 is the middle of the seat, positive depths lie in
// front.
Plan boardOf(const View& view, double halfLength, double from, double to) {
    const Point front = view.towards;
    // Sorting lets callers name the depths in either order. A bench that looks along a negative
    // axis needs them negated and swapped: the back rest at -0.2 to -0.15 becomes x 0.15 to 0.2
    // for northwest, still behind the seat.
    const double near = std::min(from, to), far = std::max(from, to);
    if (front.x != 0)
        return front.x > 0 ? Plan{near, -halfLength, far, halfLength, 0.03}
                           : Plan{-far, -halfLength, -near, halfLength, 0.03};
    return front.y > 0 ? Plan{-halfLength, near, halfLength, far, 0.03}
                       : Plan{-halfLength, -far, halfLength, -near, 0.03};
}

void drawGuests(Pen& pen, const View& view, int look) {
    const Point along{std::abs(view.towards.y), std::abs(view.towards.x)};
    const int count = look == 2 ? 3 : look == 1 ? 1 : 2;
    const bool isAway = isSeenFromBehind(view);
    // Two guests sit at -0.18 and 0.18, three at -0.28, 0 and 0.28. A lone guest is handled apart,
    // since count - 1 would divide by zero.
    for (int i = 0; i < count; ++i) {
        // From the far end to the near one; along x that is from the left.
        const double place = count == 1 ? 0 : (double(i) / (count - 1) - 0.5) * (count == 2 ? 0.36 : 0.56);
        // Along y the far end is the one with the larger y, so the places change sign there.
        const double step = along.x > 0 ? place : -place;
        const Point at = project(along.x * step + view.towards.x * 0.08,
                                 along.y * step + view.towards.y * 0.08, seatHeight - 0.08);
        // The number depends on look and seat but not on the view, so all pictures of a look ask
        // for the same people: look 2 asks for 15, 18 and 21.
        people::Figure figure = people::passerBy(look * 7 + i * 3 + 1);
        if (look == 3 && i == 0) figure.hat = people::sunHat;
        const people::Character guest = people::dressed(figure);
        const people::Walk walk{
            .isAway = isAway,
            .arms = look == 3 && i == 1 ? people::Walk::Arms::waving : people::Walk::Arms::swinging};
        // isAway has already settled front or back, so a flip for the two eastern views is enough
        // to tell east from west.
        const double mirror = view.towards.x > 0 || view.towards.y > 0 ? -1 : 1;
        pen.at(at, [&] {
            pen.scaled(0.9 * mirror, 0.9, [&] { drawPasser(pen, guest, walk, people::Shadow::none); });
        });
    }
}

void drawBench(Pen& pen, const View& view, int look) {
    const bool isDeserted = look == 0;
    const Colour plank = isDeserted ? mix(wood, drab, 0.75) : lit(wood), iron = isDeserted ? drab : teal;
    castShadow(pen, boardOf(view, 0.42, -0.16, 0.16), 0.1, 0.26);
    // Kept as a function because its turn changes: seen from the front it is painted before seat
    // and guests, seen from behind after them, so that it covers their backs.
    const auto backRest = [&] {
        slab(pen, boardOf(view, 0.42, -0.2, -0.15), seatHeight, backHeight, iron);
        slab(pen, boardOf(view, 0.42, -0.21, -0.14), backHeight - 0.1, backHeight, plank);
    };
    pen.outlined(1.8, [&] {
        if (!isSeenFromBehind(view)) backRest();
        for (const double end : {-0.32, 0.32}) {
            Plan leg = boardOf(view, 0.04, -0.12, 0.12);
            // The sign is turned for y so that the far leg is painted first there too: -0.32
            // becomes y 0.32.
            const Point shift{std::abs(view.towards.y) * end, std::abs(view.towards.x) * -end};
            leg = {leg.x0 + shift.x, leg.y0 + shift.y, leg.x1 + shift.x, leg.y1 + shift.y, 0.01};
            slab(pen, leg, 0, seatHeight - 0.05, iron);
        }
        slab(pen, boardOf(view, 0.42, -0.16, 0.16), seatHeight - 0.05, seatHeight, plank);
        if (look > 0) drawGuests(pen, view, look);
        if (isSeenFromBehind(view)) backRest();
    });
    if (isDeserted) return;
    const Point bed = project(0.36, -0.36);
    // Look 0 has returned by now, so this means looks 2 and 4. The bush comes last and lies over
    // the bench.
    if (look % 2 == 0) pen.at(bed.x - 6, bed.y - 8, 0.45, 0, [&] { drawBush(pen, 1, leaf, 3, pink); });
}

// The tail ends close to the origin, where the bone sits, so scaling the bone lets the bubble grow
// out of its tail.
void drawHeartBubble(Pen& pen) {
    pen.outlined(1.8, [&] {
        pen.rect(-21, -46, 42, 34, 15).poly({{-7, -14}, {7, -14}, {-3, 0}}).fill(snow);
        pen.at(0, -17, 0.48, 0, [&] {
            pen.moveTo({0, 0})
                .curveTo({-44, -22}, {-22, -52}, {0, -32})
                .curveTo({22, -52}, {44, -22}, {0, 0})
                .fill(cherry);
        });
    });
}

}  // namespace

Puppet chatBench() {
    const Point above = project(0, 0, 1.15);
    Puppet puppet;
    // The attachment named here is what shows before an animation sets another, so it must be one
    // of the names built in the loop below.
    puppet.skeleton.add(Slot{.name = "bench", .attachment = "var_00_southwest"})
        .add(Bone{.name = "bubble", .x = above.x, .y = -above.y})
        .add(Slot{.name = "bubble", .bone = "bubble"});
    puppet.wear("bubble", "bubble", {"town/heart_bubble", {-40, -60, 80, 80}, drawHeartBubble});
    for (int look = 0; look <= guestLooks; ++look) {
        for (const View& view : views) {
            if (look == guestLooks && !isSeenFromBehind(view)) continue;
            const std::string name = "var_0" + std::to_string(look) + "_" + view.name;
            puppet.wear("bench", name, {"town/bench/" + name, {-130, -170, 260, 230}, [=](Pen& pen) {
                                            drawBench(pen, view, look);
                                        }});
            Animation& animation = puppet.skeleton.animation(name);
            // Nothing changes at 6; the second key only gives the animation its length, which the
            // bubble's keys share.
            animation.slots["bench"].attachment = {{0, name}, {6, name}};
            SlotMoves& bubble = animation.slots["bubble"];
            // The deserted bench takes the bubble off altogether, and can therefore skip the
            // colour and scale keys.
            bubble.attachment = {{0, look ? std::optional<std::string>("bubble") : std::nullopt}};
            if (look == 0) continue;
            // Now and then the talk gets warm.
            const Colour unseen{1, 1, 1, 0}, seen{1, 1, 1, 1};
            // Each look warms up at its own time. The last starts at 1 + 0.7 * 4 = 3.8 and has
            // faded at 5.7, just before the end; a fifth step would fade until 6.4 and no longer
            // fit.
            const double start = 1 + 0.7 * look;
            bubble.colour = {{0, unseen},         {start, unseen},       {start + 0.2, seen},
                             {start + 1.6, seen}, {start + 1.9, unseen}, {6, unseen}};
            // The bubble overshoots to 1.1 and settles at 1. Its jump back to 0.6 when the loop
            // restarts goes unseen, as it is transparent at both ends.
            animation.bones["bubble"].scale = {
                {0, 0.6, 0.6}, {start, 0.6, 0.6}, {start + 0.2, 1.1, 1.1}, {start + 0.32, 1, 1}, {6, 1, 1}};
        }
    }
    return puppet;
}

namespace {

constexpr double bandShownAt = 0.75;  // the game draws it at this scale

void drawDrum(Pen& pen) {
    pen.rect(-17, -24, 34, 20, 7).solid(cherry, 0, 3);
    for (const double i : {-1.0, 0.0, 1.0})
        pen.lines({{i * 11 - 5, -8}, {i * 11, -20}, {i * 11 + 5, -8}}).stroke(sun, 2);
    pen.oval(0, -24, 17, 6).fill(snow);
    for (const double side : {-1.0, 1.0}) pen.lines({{side * 20, -42}, {side * 7, -26}}).stroke(wood, 3);
}

void drawTrumpet(Pen& pen) {
    // Strokes of 8 and 5 over each other leave a dark rim of 1.5 on either side.
    pen.lines({{-4, -40}, {-30, -46}}).stroke(outlineOf(sun), 8).stroke(sun, 5);
    pen.poly({{-28, -50}, {-44, -62}, {-47, -40}, {-29, -42}}, 3).solid(sun, 0, 3);
    pen.oval(-45, -51, 4.5, 11.5).fill(dark(tangerine));
    for (int i = 0; i < 3; ++i) pen.rect(-14 - i * 5, -52, 3, 8, 1).fill(lit(sun));
}

void drawAccordion(Pen& pen) {
    pen.rect(-24, -31, 12, 24, 3).rect(12, -31, 12, 24, 3).solid(blue, 0, 3);
    // Six pleats of 4 fill the 24 units between the boxes; the odd ones sit 1 lower for a ragged
    // edge.
    for (int i = 0; i < 6; ++i) pen.rect(-12 + i * 4, -29 + i % 2, 4, 20).fill(i % 2 ? snow : pink);
    for (int i = 0; i < 3; ++i) pen.rect(15, -28 + i * 7, 6, 4, 1).fill(snow);
}

void drawNote(Pen& pen) {
    pen.outlined(1.4, [&] {
        pen.lines({{-7, 0}, {-7, -22}, {9, -26}, {9, -4}}).stroke(magenta, 4);
        pen.oval(-11, 1, 6, 4.6).oval(5, -3, 6, 4.6).fill(magenta);
    });
}

}  // namespace

Puppet streetBand() {
    struct Musician {
        const char* name;
        Point place;
        people::Figure figure;
        void (*drawInstrument)(Pen&);
    };
    const Musician musicians[] = {
        {"accordion",
         {0.24, 0.26},
         {.skin = 2,
          .hair = people::sideWave,
          .hat = people::beret,
          .top = people::striped,
          .hairColour = people::black,
          .topColour = sun,
          .bottomColour = grape},
         drawAccordion},
        {"trumpet",
         {-0.26, -0.2},
         {.hair = people::longHair, .hat = people::bobbleHat, .top = people::hoodie, .topColour = coral},
         drawTrumpet},
        {"drum",
         {0.26, -0.26},
         {.skin = 3,
          .hair = people::afro,
          .top = people::shirt,
          .hairColour = people::black,
          .topColour = teal},
         drawDrum}};

    // Drawn at 1.12 / 0.75 = 1.49, a figure ends up at 1.12 in the game.
    constexpr double size = 1.12 / bandShownAt;
    constexpr double beat = 1.6;
    Puppet puppet;
    Animation& idle = puppet.skeleton.animation("idle");
    for (const Musician& musician : musicians) {
        const std::string name = musician.name;
        // Places are enlarged by the same factor as the pictures; otherwise the band would crowd
        // together once the game shrinks it.
        const Point foot = project(musician.place.x, musician.place.y) * (1 / bandShownAt);
        puppet.skeleton.add(Bone{.name = name, .x = foot.x, .y = -foot.y})
            .add(Slot{.name = name, .bone = name, .attachment = name});
        // The function holds a copy of musician, since the array is gone when streetBand returns.
        puppet.wear(name, name, {"town/band/" + name, {-100, -170, 200, 200}, [=](Pen& pen) {
                                     drawFootShadow(pen, 18 * size);
                                     pen.outlined(1.8, [&] {
                                         pen.scaled(size, size, [&] {
                                             people::drawPasser(pen, people::dressed(musician.figure), {},
                                                                people::Shadow::none);
                                             // The instrument shares the figure's origin and
                                             // scale, and comes second so that it lies in front of
                                             // the body.
                                             musician.drawInstrument(pen);
                                         });
                                     });
                                 }});
        // Everybody bounces on the beat, each a little later than the one before.
        const double start = musician.place.x;
        // The shift is the musician's x place, so moving somebody along x changes their timing
        // too.
        idle.bones[name].scale = cycle<PairKey>(beat, start, [](double time, double phase) {
            // The absolute value leaves only squashing: at bounce 1 the figure is 1.03 wide and
            // 0.94 tall, and it never rises above its drawn height. The bone is at the feet, so
            // they stay on the ground.
            const double bounce = std::abs(wave(phase));
            return PairKey{time, 1 + 0.03 * bounce, 1 - 0.06 * bounce};
        });
    }
    for (int i = 0; i < 2; ++i) {
        const std::string name = "note_" + std::to_string(i + 1);
        puppet.skeleton.add(Bone{.name = name, .x = -40.0 + i * 70, .y = 120})
            .add(Slot{.name = name, .bone = name, .attachment = "note"});
        puppet.wear(name, "note", {"town/band/note", {-30, -40, 60, 60}, drawNote});
        // A note climbs 70 in two beats, swaying as it goes, and then drops back at once. The
        // colour below must keep the same period and shift, because it hides that drop.
        idle.bones[name].translate = cycle<PairKey>(2 * beat, i * 0.5, [](double time, double phase) {
            return PairKey{time, 10 * wave(phase * 2), 70 * phase};
        });
        idle.slots[name].colour = cycle<ColourKey>(2 * beat, i * 0.5, [](double time, double phase) {
            // Opacity is 0 at both ends of the cycle and full from phase 0.25 to 0.67. At 0.1 the
            // first factor gives 0.4, at 0.9 the second gives 0.3.
            return ColourKey{time, {1, 1, 1, std::min(1.0, 4 * phase) * std::min(1.0, 3 * (1 - phase))}};
        });
    }
    return puppet;
}

}  // namespace atelier
