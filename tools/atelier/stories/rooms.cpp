/*
 * Paints places that fill the frame: a plain or brick wall, a framed opening with a view, a market
 * tent, a columned hall and stage curtains. Layers go from back to front, and later ones hide the
 * raw edges of earlier ones. Scenes paint a wall or a tent first and their people on top, but the
 * view through an opening is handed in as a drawing and painted within its shape.
 */
#include "atelier/stories/places.h"

namespace atelier::stories {

void drawWall(Brush& brush, Colour colour, Bricks bricks) {
    brush.fill(box(-10, -10, 440, 497), colour);
    if (bricks == Bricks::none) return;
    for (unsigned i = 0; i < 40; ++i) {
        // The cast to int drops the fraction and so snaps a brick to a course 20 high: 0.53 * 24
        // is 12.72, becomes 12 and gives y = 240.
        const double row = static_cast<int>(scatter(i + 70) * 24) * 20;
        brush.fill(box(scatter(i) * frame.width - 14, row, 30, 11, 3), fade(deep(colour), 0.35));
    }
}

void drawOpening(Brush& brush, const Shape& shape, Colour top, Colour foot, const Brush::Drawing& inside) {
    // The wider ring goes first, so 2.5 of it shows past the narrower one. The gradient and the
    // view come after both and cover what the rings leave inside the shape.
    brush.ring(shape, line(snow), 27);
    brush.ring(shape, snow, 22);
    blend(brush, shape, top, foot);
    brush.inside(shape, inside);
}

void drawTent(Brush& brush, Colour first, Colour second, double ground) {
    constexpr double stripe = 48;
    const Colour between = mix(first, second, 0.5);
    brush.fill(box(-10, -10, 440, 497), first);
    for (int i = 0; i < 9; i += 2) brush.fill(box(i * stripe - 6, -10, stripe, 477), second);
    blend(brush, box(-10, ground - 60, 440, 60), fade(between, 0), deep(between));
    drawPavement(brush, ground);
    for (int i = 0; i < 9; ++i) {
        const double x = i * stripe - 6;
        const Shape flap = smooth({corner(x, 50),
                                   corner(x + stripe, 50),
                                   corner(x + stripe, 70),
                                   {x + stripe / 2, 92},
                                   corner(x, 70)});
        brush.solid(flap, i % 2 ? cherry : snow, {3, {3, 3}});
    }
    brush.solid(box(-10, -10, 440, 70), teal, {3, {0, 5}});  // the shop's sign, bare for the story's title
}

void drawHall(Brush& brush, Colour wall) {
    brush.fill(box(-10, -10, 440, 477), wall);
    for (const double x : {30.0, 210.0, 390.0}) {
        brush.solid(box(x - 20, 20, 40, 280, 3), bright(wall), {3, {9, 0}});
        brush.solid(box(x - 30, 8, 60, 18, 4), snow);
        brush.solid(box(x - 28, 286, 56, 16, 4), snow);
    }
    // Rows grow towards the viewer, and so do their tiles.
    const auto edgeOf = [](int row) { return 300.0 + 12 * row * (row + 2.2); };
    // Rows start at 300, 338.4, 400.8 and 487.2. Tile width depends on y alone and grows evenly
    // with it, 44 at the top and 55.7 at 339, so the seams run straight on from row to row.
    const auto tileAt = [](double y) { return 44 + (y - 300) * 0.3; };
    for (int row = 0; row < 4; ++row) {
        const double top = edgeOf(row), foot = edgeOf(row + 1) + 0.6, far = tileAt(top), near = tileAt(foot);
        for (int i = -6; i < 6; ++i) {
            brush.fill({{210 + i * far, top},
                        {210 + (i + 1) * far, top},
                        {210 + (i + 1) * near, foot},
                        {210 + i * near, foot}},
                       (i + row) % 2 ? cream : mix(wall, wood, 0.35));
        }
    }
}

void drawCurtains(Brush& brush) {
    const auto drawCurtain = [&] {
        brush.solid(
            smooth(
                {corner(-10, -10), corner(70, -10), {34, 150}, {48, 300}, corner(28, 490), corner(-10, 490)}),
            cherry, {5, {6, 0}});
        for (const double fold : {0.35, 0.7})
            brush.stroke(path({{70 * fold, -10}, {34 * fold, 150}, {46 * fold, 300}, {28 * fold, 490}}),
                         deep(cherry), 4);
    };
    drawCurtain();
    // The flip mirrors around x = 0, so the origin moves to the right edge first: the curtain's 70
    // lands on 350 and its -10 on 430.
    brush.at(frame.width, 0, 1, 0, [&] { brush.flipped(drawCurtain); });
}

}  // namespace atelier::stories
