/*
 * Draws festive ornaments: paper snippets, rays, strings of flags and a striped disc. Each
 * function computes its shapes from its arguments alone and keeps nothing between calls, so equal
 * arguments give the same picture. Colours of snippets and flags go round the eight entries of
 * festival.
 */
#include "atelier/ui/decoration.h"

#include <cmath>

namespace atelier {

void drawConfetti(Pen& p, const Rect& area, int count, double size, unsigned seed) {
    for (int i = 0; i < count; ++i) {
        // Each snippet has its own run of numbers, starting 31 after the one before. It takes
        // four, so the runs do not overlap, and a higher count leaves the earlier snippets where
        // they were.
        auto chance = [next = seed * 7919 + static_cast<unsigned>(i) * 31]() mutable {
            return scatter(next++);
        };
        const double x = area.x + area.width * chance(), y = area.y + area.height * chance(),
                     turn = 180 * chance();
        const Colour colour = festival[i % 8];
        p.at(x, y, size * (0.7 + 0.6 * chance()), turn, [&] {
            if (i % 3 == 0) p.disc(0, 0, 0.45).fill(colour);
            if (i % 3 == 1) p.rect(-0.6, -0.3, 1.2, 0.6, 0.15).fill(colour);
            if (i % 3 == 2) p.curve({-0.9, 0}, {-0.3, -0.9}, {0.3, 0.9}, {0.9, 0}).stroke(colour, 0.35);
        });
    }
}

void drawRays(Pen& p, Point middle, double reach, int count, Colour colour) {
    for (int i = 0; i < count; ++i) {
        // A ray fills half of its step. With 12 rays a step is 30 degrees, and the first goes from
        // 6.6 to 21.6.
        const double from = 2 * pi * (i + 0.22) / count, to = from + pi / count;
        const auto end = [&](double angle) {
            return middle + Point{std::cos(angle), std::sin(angle)} * reach;
        };
        p.poly({middle, end(from), end(to)}).fill(colour);
    }
}

void drawBunting(Pen& p, Point from, Point to, double sag, double flag, int firstColour) {
    const auto onString = [&](double t) {
        // 4 * t * (1 - t) is 0 at both ends and 1 halfway, so the string hangs lowest by exactly
        // `sag`.
        return Point{from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t + sag * 4 * t * (1 - t)};
    };
    // A string 500 long with flags of 40 gets 500 / 50 = 10 of them; `flag` must be above 0.
    const int count = std::max(2, static_cast<int>(std::hypot(to.x - from.x, to.y - from.y) / (flag * 1.25)));
    for (int i = 0; i < count; ++i) {
        const Point left = onString((i + 0.1) / count), right = onString((i + 0.9) / count);
        const Point tip{(left.x + right.x) / 2 - (right.y - left.y) * 0.4,
                        (left.y + right.y) / 2 + flag * 1.05};
        p.poly({left, right, tip}, flag * 0.1).solid(festival[(i + firstColour) % 8], flag * 0.1, flag * 0.1);
    }
    Points cord;
    for (int i = 0; i <= 24; ++i) cord.push_back(onString(i / 24.0));
    p.lines(cord).stroke(ink, std::max(1.5, flag * 0.11));
}

void drawLollipop(Pen& p, Point middle, double radius) {
    p.disc(middle.x, middle.y, radius).fill(snow).inside([&] {
        for (int i = 0; i < 6; ++i) {
            // The blade is written for a radius of 100 and reaches beyond it, so the surrounding
            // disc has to clip it.
            p.at(middle.x, middle.y, radius / 100, i * 60, [&] {
                p.moveTo({0, 0})
                    .curveTo({40, -40}, {90, -30}, {104, 25})
                    .lineTo({52, 100})
                    .curveTo({72, 30}, {40, 0}, {0, 0});
                p.fill(i % 2 ? magenta : tangerine);
            });
        }
    });
    p.disc(middle.x, middle.y, radius).stroke(outlineOf(magenta), radius * 0.06);
}

}  // namespace atelier
