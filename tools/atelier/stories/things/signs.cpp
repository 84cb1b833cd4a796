/*
 * Paints signs, letter cards, clocks and other things that are read. Letters are kept as lists of
 * pen strokes, and a card paints them in two passes, border then face. Closures keep their own
 * copies of sizes, colours and subjects, so they can be painted after the caller's values are
 * gone. Several pieces hand an inner drawing to a solid shape, letting stripes and bands run past
 * its edge.
 */
#include "atelier/stories/things.h"

#include <stdexcept>
#include <string>

namespace atelier::stories {

void cone(Brush& brush) {
    brush.solid(smooth({corner(-6, -50), corner(6, -50), corner(17, -6), corner(-17, -6)}), tangerine,
                {3, {3, 2}}, [&] { brush.fill(box(-30, -32, 60, 11), snow); });
    brush.solid(box(-24, -9, 48, 9, 3), tangerine);
}

void barrier(Brush& brush) {
    for (const double x : {-111.0, 111.0}) brush.solid(box(x - 4, -44, 8, 44, 2), snow);
    brush.solid(box(-125, -58, 250, 24, 5), snow, {3.2, {3, 3}}, [&] {
        // The stripes lean and run from y -30 to -62, past both edges of the board at -34 and -58,
        // so that their ends are not seen.
        for (double x = -125; x < 130; x += 36)
            brush.fill({{x, -30}, {x + 18, -30}, {x + 34, -62}, {x + 16, -62}}, cherry);
    });
}

namespace {

// In strokes as round as the rest of the picture, which no font has.
std::vector<Shape> strokesOf(char letter) {
    // Letters are centred on (0, 0) and about 27 high either way. Straight strokes are plain
    // points and bent ones go through path. A letter needs a case here before it can go on a card,
    // and lower case counts as a different letter.
    switch (letter) {
        case 'A':
            return {{{-19, 26}, {0, -26}, {19, 26}}, {{-11, 10}, {11, 10}}};
        case 'B':
            return {{{-14, -26}, {-14, 26}},
                    path({{-14, -26}, {12, -22}, {12, -5}, {-12, -1}}),
                    path({{-12, -1}, {17, 4}, {15, 23}, {-14, 26}})};
        case 'C':
            return {path({{17, -18}, {2, -27}, {-17, -12}, {-17, 12}, {2, 27}, {17, 18}})};
        case 'F':
            return {{{-14, 26}, {-14, -26}, {17, -26}}, {{-14, 0}, {10, 0}}};
        case 'I':
            return {{{0, -26}, {0, 26}}};
        case 'L':
            return {{{-13, -26}, {-13, 26}, {16, 26}}};
        case 'N':
            return {{{-17, 26}, {-17, -26}, {17, 26}, {17, -26}}};
        case 'R':
            return {{{-14, 26}, {-14, -26}},
                    path({{-14, -26}, {14, -22}, {14, -3}, {-12, 2}}),
                    {{0, 2}, {17, 26}}};
        case 'U':
            return {path({{-17, -27}, {-17, 8}, {0, 26}, {17, 8}, {17, -27}})};
        case 'V':
            return {{{-19, -26}, {0, 26}, {19, -26}}};
        default:
            throw std::runtime_error(std::string("No card shows the letter ") + letter);
    }
}

}  // namespace

Thing letterCard(char letter, Colour colour) {
    // The strokes are looked up while the card is being built, so an unknown letter throws here
    // and not in the middle of a picture.
    return [strokes = strokesOf(letter), colour](Brush& brush) {
        brush.solid(box(-37, -45, 74, 90, 10), colour, {3.6, {4, 4}});
        // Borders for the whole letter go down before the faces. Done stroke by stroke, the border
        // of A's crossbar would cut across its legs.
        for (const Shape& stroke : strokes) brush.stroke(stroke, line(colour), 20);
        for (const Shape& stroke : strokes) brush.stroke(stroke, snow, 12);
    };
}

void noMusicSign(Brush& brush) {
    brush.rod({{0, 24}, {0, -80}}, wood, 5);
    brush.solid(box(-34, -144, 68, 64, 8), snow);
    drawNote(brush, -8, -102, 0.9);
    brush.ring(disc(0, -112, 25), cherry, 6);
    // The ends lie about 24 from the ring's centre at (0, -112), so they vanish into its band at
    // 25.
    brush.stroke({{-17, -95}, {17, -129}}, cherry, 6);
}

Thing signpostArm(double length, Colour colour) {
    return [length, colour](Brush& brush) {
        // The origin is the nail, not the arm's end. A length of 100 puts the point at x 121 and
        // the painted arrow's tip at 96.
        brush.solid({{-22, -15}, {length, -15}, {length + 21, 0}, {length, 15}, {-22, 15}}, colour,
                    {3.4, {3, 4}});
        brush.solid(disc(0, 0, 3.4), snow, {2, {1, 1}});
        brush.stroke({{16, 0}, {length - 4, 0}}, snow, 5);
        brush.stroke({{length - 13, -7}, {length - 4, 0}, {length - 13, 7}}, snow, 5);
    };
}

Thing clockFace(double radius, double hourDegrees, double minuteDegrees) {
    return [=](Brush& brush) {
        const double r = radius;
        brush.solid(disc(0, 0, r * 1.13), sun, {4, {r * 0.045, r * 0.045}});
        brush.solid(disc(0, 0, r), cream, {3, {r * -0.03, r * -0.03}});
        for (int hour = 0; hour < 12; ++hour) {
            const bool isQuarter = hour % 3 == 0;
            // Marks begin at 0.92 of the radius and grow inwards. Hours 0, 3, 6 and 9 get the
            // longer, wider ones.
            const double width = r * (isQuarter ? 0.07 : 0.04), length = r * (isQuarter ? 0.17 : 0.1);
            brush.at(0, 0, 1, hour * 30, [&] {
                brush.fill(box(-width / 2, -r * 0.92, width, length, 2), isQuarter ? cherry : wood);
            });
        }
        const auto drawHand = [&](double degrees, double length, Colour colour) {
            brush.at(0, 0, 1, degrees, [&] {
                const Shape hand =
                    smooth({corner(-r * 0.035, r * 0.16), corner(-r * 0.05, -r * 0.5), corner(0, -r * length),
                            corner(r * 0.05, -r * 0.5), corner(r * 0.035, r * 0.16)});
                brush.solid(hand, colour, {r > 50 ? 3.0 : 1.0, {r * 0.013, r * 0.013}});
            });
        };
        // Both hands point up at 0 degrees. The two angles are independent, so the caller has to
        // keep them in step; the minute hand is painted over the hour hand.
        drawHand(hourDegrees, 0.6, grape);
        drawHand(minuteDegrees, 0.86, ink);
        brush.solid(disc(0, 0, r * 0.07), sun, {r > 50 ? 3.0 : 1.0, {2, 2}});
    };
}

void calendar(Brush& brush) {
    brush.solid(box(-42, -48, 84, 96, 6), snow);
    brush.solid(box(-42, -48, 84, 26, 6), cherry);
    for (int date = 0; date < 12; ++date)
        brush.fill(box(-33 + date % 4 * 18, -12 + date / 4 * 18, 12, 11, 2),
                   date == 7 ? sun : fade(road, 0.5));
}

Thing photograph(const Thing& subject) {
    return [subject](Brush& brush) {
        const Shape all = box(-90, 0, 200, 200);
        brush.fill(box(-80, 4, 170, 196, 6), fade(ink, 0.18));
        brush.solid(box(-84, 0, 168, 192, 5), snow, {3.4, {4, 4}});
        // The subject is painted at the photograph's own origin, so it should be made to fit x -72
        // to 72 and y 12 to 158. The drain follows both backdrop and subject so that it acts on
        // the two together.
        brush.inside(box(-72, 12, 144, 146, 3), [&] {
            brush.fill(all, mint);
            subject(brush);
            drain(brush, all);
        });
        brush.solid(box(-7, -14, 14, 30, 4), wood);
    };
}

}  // namespace atelier::stories
