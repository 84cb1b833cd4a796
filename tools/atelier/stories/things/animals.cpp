/*
 * Paints the small animals as layers of flat shapes, back to front, so that later shapes hide the
 * joins of earlier ones. Coordinates are local to the animal, with negative y upwards; the pigeon,
 * goose and dog stand on y 0. Animals that take a parameter return a closure holding it, to be
 * painted later, while the others paint at once.
 */
#include "atelier/people/body.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

Thing pigeon(Colour colour) {
    return [colour](Brush& brush) {
        for (const double leg : {-3.0, 5.0}) brush.stroke({{leg, -8}, {leg, 0}}, coral, 3);
        const Shape body = smooth(
            {corner(-34, -12), {-10, -26}, {2, -42}, {14, -44}, {19, -34}, {16, -14}, {2, -6}, {-14, -8}});
        brush.solid(body, colour, {2.8, {2, 3}});
        brush.fill(smooth({corner(-26, -14), {-8, -22}, {4, -18}, corner(-8, -11)}), deep(colour));
        brush.fill(smooth({corner(18, -38), corner(27, -34), corner(18, -31)}), tangerine);
        brush.fill(disc(12, -36, 3), ink);
        brush.fill(disc(11, -37, 1), snow);
    };
}

void magpie(Brush& brush) {
    // The pigeon is built and run at once, so moving its outline also means moving the patch and
    // star below. The star reaches about 13 round (33, -32) and so covers the beak's tip at x 27.
    pigeon(hex(0x564A7E))(brush);
    brush.fill(smooth({{-4, -9}, {10, -22}, {15, -14}, {4, -7}}), snow);
    brush.solid(star(33, -32, 13, 0.52), sun, {1.6, {1, 1}});
}

void goose(Brush& brush) {
    const Shape body = smooth({corner(-22, 0),
                               {-14, -18},
                               {-8, -36},
                               {-10, -58},
                               {4, -68},
                               {16, -58},
                               {12, -36},
                               {16, -18},
                               corner(24, 0)});
    brush.solid(body, snow, {3, {3, 3}});
    brush.solid(smooth({corner(12, -60), {26, -57}, corner(33, -50), {22, -48}, corner(11, -49)}), tangerine,
                {2.6, {1, 1}});
    brush.fill(disc(6, -57, 3.2), ink);
    const Shape crown = smooth({corner(-9, -64), corner(-14, -84), corner(-3, -76), corner(4, -88),
                                corner(10, -76), corner(20, -84), corner(15, -64)});
    // Comes after the body because its base at y -64 has to cover the top of the head at -68.
    brush.solid(crown, sun, {2.6, {2, 2}});
}

void dog(Brush& brush) {
    brush.solid(tube({{-28, -30}, {-42, -44}, {-40, -56}}, 5, 3), wood);
    // The legs reach up to y -22 while the body's lower edge is at -14, so the body, drawn next,
    // hides their rounded tops.
    for (const double leg : {-22.0, -10.0, 12.0, 22.0})
        brush.solid(box(leg - 5, -22, 10, 22, 5), wood, {2.6, {2, 0}});
    brush.solid(smooth({{-30, -30}, {-10, -40}, {16, -40}, {28, -30}, {24, -14}, {-24, -14}}), wood);
    const Shape head = smooth({{10, -60}, {30, -68}, {44, -54}, {56, -46}, {50, -34}, {26, -32}, {12, -42}});
    brush.solid(head, wood);
    brush.solid(smooth({corner(16, -66), {4, -58}, {6, -38}, {16, -42}}), deep(wood));
    brush.fill(disc(55, -48, 4.6), ink);
    brush.fill(disc(34, -53, 3.6), ink);
    brush.fill(disc(33, -54.4, 1.3), snow);
    brush.stroke(path({{50, -37}, {42, -36}, {38, -40}}), ink, 2.6);
    brush.solid(box(10, -36, 20, 6, 3), cherry, {2, {1, 1}});
}

Thing frog(Song song) {
    return [song](Brush& brush) {
        brush.solid(oval(0, 1, 31, 9), lime);
        brush.solid(smooth({{-24, -4}, {-20, -26}, {0, -34}, {20, -26}, {24, -4}, {0, 2}}), leaf);
        for (const double side : bothSides) {
            brush.solid(disc(side * 12, -36, 9), leaf);
            brush.fill(disc(side * 12, -37, 5.6), snow);
            brush.fill(disc(side * 12, -37, 3), ink);
            brush.solid(oval(side * 20, -1, 9, 5), leaf);
        }
        // A resting frog gets a closed mouth and leaves early; with other values of the song it
        // falls through to the swollen throat and open mouth.
        if (song == Song::resting) {
            brush.stroke(path({{-13, -18}, {0, -12}, {13, -18}}), line(leaf), 3);
            return;
        }
        brush.solid(oval(0, -8, 15, 11), lime, {2.4, {2, 2}});
        brush.fill(oval(0, -20, 8, 5), gum);
    };
}

void snailEyes(Brush& brush) {
    for (const double side : bothSides) {
        brush.rod({{side * 10, 0}, {side * 16, -34}}, lime, 5);
        brush.solid(disc(side * 16, -38, 10), snow);
        // The 3 is taken off after mirroring, so both pupils sit left of their eye's centre and
        // look the same way.
        brush.fill(disc(side * 16 - 3, -39, 4.4), ink);
    }
}

}  // namespace atelier::stories
