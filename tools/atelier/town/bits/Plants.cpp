/*
 * Draws trees, cypresses, palms and bushes standing on the origin, with negative y pointing up.
 * Each one lays its shadow first and then draws its body through grow(), which scales the shape
 * and outlines it in a shade of the crown. The shadow stays outside so that it gets no outline,
 * and therefore its radius is multiplied by the size separately. Foliage and blossoms are built
 * from scatter() and a seed, so a plant keeps its shape from one drawing to the next.
 */
#include "atelier/town/bits/Plants.h"

#include <cmath>

namespace atelier {
namespace {

constexpr double plantLine = 1.8;

// Lets a plant be drawn at size 1 whatever its size; the line keeps its width.
void grow(Pen& pen, double size, double line, Colour crown, const Pen::Drawing& draw) {
    pen.outlined(line, [&] { pen.scaled(size, size, draw); }, fade(outlineOf(crown), 0.7), 190 * size);
}

}  // namespace

void drawFoliage(Pen& pen, double x, double y, double radius, Colour colour, unsigned seed) {
    struct Tone {
        double size, right, down;
        Colour colour;
    };
    // Only green crowns are brightened with lime; on a pink or yellow one it would look foreign,
    // so those get a lighter shade of their own colour.
    const bool isGreen = colour.g > colour.r;
    // Each smaller clump moves up and to the left, as if lit from there. For a radius of 54 the
    // brightest one reaches 28 and sits 13 to the left and 18 up.
    const Tone tones[] = {{1, 0, 0, mix(colour, dark(colour), 0.9)},
                          {0.86, -0.1, -0.14, colour},
                          {0.52, -0.24, -0.34, isGreen ? mix(colour, lime, 0.45) : lit(colour)}};
    for (const Tone& tone : tones) {
        const double cx = x + radius * tone.right, cy = y + radius * tone.down, reach = radius * tone.size;
        for (unsigned i = 0; i < 8; ++i) {
            // The seed turns the whole ring of leaves, in radians. With scatter() up to 1 a leaf
            // reaches at most 0.58 + 0.44 = 1.02 of the clump sideways, so the crown hardly
            // exceeds its radius.
            const double angle = i * pi / 4 + seed, leaf = reach * (0.36 + 0.08 * scatter(seed + i));
            pen.disc(cx + std::cos(angle) * reach * 0.58, cy + std::sin(angle) * reach * 0.5, leaf);
        }
        // The oval closes the hole in the middle of the ring, and the one fill paints the eight
        // discs together with it.
        pen.oval(cx, cy, reach * 0.6, reach * 0.55).fill(tone.colour);
    }
}

void drawBlossoms(Pen& pen, double y, double spread, double radius, Colour colour, unsigned seed) {
    for (unsigned i = 0; i < 7; ++i) {
        // scatter() is stretched from 0..1 to -1..1 around the middle. The blossoms 0, 3 and 6 are
        // white.
        pen.disc((scatter(seed + i) * 2 - 1) * spread, y + (scatter(seed * 3 + i) * 2 - 1) * spread * 0.85,
                 radius)
            .fill(i % 3 ? colour : snow);
    }
}

void drawFootShadow(Pen& pen, double radius) {
    // Five faint ovals lie on top of each other, from 1.1 down to 0.7 of the radius. Where they
    // overlap the shade adds up, which makes the edge soft.
    for (int i = 5; i > 0; --i) {
        const double reach = radius * (0.6 + i * 0.1);
        pen.oval(radius * 0.3, 0, reach, reach * 0.6).fill(fade(ink, 0.055));
    }
}

// Only the body, without shadow, scaling or outline; drawTree() adds those. The crown hangs lower
// than the trunk's upper end at -60 and hides it.
void drawTreeBody(Pen& pen, Colour crown, unsigned seed, Fruit fruit) {
    pen.poly({{-8, 0}, {-5, -60}, {5, -60}, {8, 0}}).fill(mix(wood, dark(wood), 0.4));
    drawFoliage(pen, 0, -92, 54, crown, seed);
    if (fruit == Fruit::blossoms) drawBlossoms(pen, -92, 37, 5, pink, seed);
}

void drawTree(Pen& pen, double size, Colour crown, unsigned seed, Fruit fruit) {
    drawFootShadow(pen, 42 * size);
    grow(pen, size, plantLine, crown, [&] { drawTreeBody(pen, crown, seed, fruit); });
}

void drawCypress(Pen& pen, double size, Colour crown) {
    drawFootShadow(pen, 20 * size);
    grow(pen, size, plantLine, crown, [&] {
        const Colour tones[] = {dark(crown), crown, mix(crown, lime, 0.4)};
        // Three shapes inside each other, from dark to light: the first is 21 wide with its tip at
        // -128, the last 9 wide, 8 further left and with its tip at -100.
        for (int i = 0; i < 3; ++i) {
            const double width = 21 - i * 6, x = -i * 4, top = -128 + i * 14, foot = -4 - i * 9;
            pen.moveTo({x, top})
                .curveTo({x + width * 1.5, -60}, {x + width, foot}, {x, foot})
                .curveTo({x - width, foot}, {x - width * 1.5, -60}, {x, top})
                .fill(tones[i]);
        }
    });
}

void drawPalm(Pen& pen, double size) {
    drawFootShadow(pen, 30 * size);
    grow(pen, size, plantLine, leaf, [&] {
        for (int i = 0; i < 7; ++i) {
            // The trunk bends with the square of i. Its pieces are 17 high but only 15 apart, so
            // they overlap without gaps. A further step, i = 7, would land at 26.95, -105, which
            // is where the leaves are attached.
            const double y = -i * 15, x = i * i * 0.55;
            pen.poly({{x - 7, y}, {x - 5.5, y - 17}, {x + 6.5, y - 17}, {x + 7, y}}, 2)
                .fill(i % 2 ? wood : lit(wood));
        }
        const Point top{27, -106};
        for (int i = 0; i < 8; ++i) {
            // The 12 degrees keep the leaves from pointing exactly sideways or lying on one
            // another. The first has its tip about 57 to the right of the top and 24 below it.
            const double angle = (i * 45 + 12) * pi / 180, side = std::cos(angle),
                         lift = std::sin(angle) * 12;
            const Point tip{top.x + side * 58, top.y + 22 + lift};
            // Leaves on the left are brighter and those far on the right darker, in keeping with
            // the light on the crowns.
            const Colour tone = side < -0.2 ? mix(leaf, lime, 0.5) : side > 0.5 ? dark(leaf) : leaf;
            pen.moveTo(top)
                .curveTo({top.x + side * 20, top.y - 30 + lift}, {top.x + side * 50, top.y - 18 + lift}, tip)
                .curveTo({top.x + side * 38, top.y - 2 + lift}, {top.x + side * 18, top.y - 8 + lift}, top)
                .fill(tone);
        }
        for (const double x : {-5.0, 5.0}) pen.disc(top.x + x, top.y + 4, 5.5).fill(dark(wood));
    });
}

void drawBush(Pen& pen, double size, Colour crown, unsigned seed, Colour bloom) {
    drawFootShadow(pen, 26 * size);
    // A slightly thinner line than plantLine, and blossoms always, in the colour the caller
    // chooses.
    grow(pen, size, 1.6, crown, [&] {
        drawFoliage(pen, 0, -17, 28, crown, seed);
        drawBlossoms(pen, -18, 20, 4, bloom, seed);
    });
}

}  // namespace atelier
