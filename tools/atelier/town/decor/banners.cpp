/*
 * Draws what hangs across a street on two poles and packs it into puppets: banners in five kinds
 * and garlands with glowing bulbs. The drawing helpers place everything through Span::at, so a
 * shape follows the slant of the street and the sag of its string. banners() builds one part per
 * call, either a pole or the hanging cloth, while ledGarlands() paints poles, strings and dark
 * bulbs in one picture and lays two glow pictures over it. The skins choose the kind, and the
 * "idle" animations stretch the cloth or fade the glows.
 */
#include "atelier/bake/cycle.h"
#include "atelier/town/bits/Plants.h"
#include "atelier/town/decor/Span.h"
#include "atelier/town/decor/overstreet.h"

#include <cmath>

namespace atelier {

// Works in the foot's own frame, where y runs down and the pole therefore rises to -height. The
// ball on top reaches 12 units higher, which a picture's room has to allow for: a pole of 236 ends
// at -248.
void drawSpanPole(Pen& pen, Point foot, double height, Colour colour) {
    pen.at(foot, [&] {
        drawFootShadow(pen, 16);
        pen.outlined(1.8, [&] {
            pen.rect(-11, -9, 22, 12, 4).fill(dark(colour));
            // The shaft stops at -4, inside the base that begins at -9, so no gap shows between
            // them.
            pen.rect(-4, -height, 8, height - 4, 3).gradient({-4, 0}, {4, 0}, lit(colour), dark(colour));
            pen.disc(0, -height - 4, 8).solid(sun, 0, 3);
        });
    });
}

namespace {

constexpr double poleHeight = 236;

void drawString(Pen& pen, const Span& span, double height, double sag) {
    Points line;
    for (int i = 0; i <= 24; ++i) line.push_back(span.at(i / 24.0, height, sag));
    pen.lines(line).stroke(fade(ink, 0.75), 2);
}

// Each pennant takes the middle 80 percent of its eleventh of the span, which leaves gaps between
// neighbours. The shift moves the starting place in the confetti palette, so two rows can begin
// with different colours.
void drawBunting(Pen& pen, const Span& span, double height, double sag, int shift) {
    drawString(pen, span, height, sag);
    constexpr int count = 11;
    for (int i = 0; i < count; ++i) {
        const Point left = span.at((i + 0.1) / count, height, sag),
                    right = span.at((i + 0.9) / count, height, sag);
        const Point middle = (left + right) * 0.5, tip = middle + Point{0, 40};
        const Colour colour = confetti[(i + shift) % std::size(confetti)];
        pen.poly({left, right, tip}, 2).fill(colour);
        // The left half is painted again in a lighter tone over the full pennant, which gives it a
        // fold.
        pen.poly({left, middle, tip}, 2).fill(lit(colour));
    }
}

// A wide cloth whose pattern follows the slant of the street.
void drawCloth(Pen& pen, const Span& span, Colour cloth, Colour edge,
               const std::function<void(Point, int)>& emblem) {
    // Both limits are distances down from the cloth's upper edge at height 226. The lower outline
    // sags by a tenth of its distance more, so the full cloth (0 to 74) hangs 16 at the top and
    // 23.4 at the bottom in mid-street.
    const auto strip = [&](double from, double to, Colour colour) {
        Points outline;
        for (int i = 0; i <= 20; ++i)
            outline.push_back(span.at(0.06 + 0.88 * i / 20, poleHeight - 10 - from, 16));
        // The lower edge runs backwards so that the outline goes round the strip instead of
        // crossing itself.
        for (int i = 20; i >= 0; --i)
            outline.push_back(span.at(0.06 + 0.88 * i / 20, poleHeight - 10 - to, 16 + to * 0.1));
        pen.poly(outline).fill(colour);
    };
    drawString(pen, span, poleHeight - 8, 14);
    strip(0, 74, cloth);
    strip(0, 10, edge);
    strip(64, 74, edge);
    // Height 189 is 37 below the upper edge, half of the cloth's 74, and a sag of 20 lies about
    // midway between those of the two edges. The places run from 0.16 to 0.84, with emblem 2 in
    // the middle at 0.5.
    for (int i = 0; i < 5; ++i) emblem(span.at(0.16 + 0.17 * i, poleHeight - 47, 20), i);
    constexpr int tassels = 16;
    for (int i = 0; i < tassels; ++i) {
        // Height 152 is the cloth's lower edge (226 - 74), and the sag of 24 nearly matches its
        // 23.4. If the cloth's depth changes, this has to follow.
        const Point at = span.at(0.08 + 0.84 * i / (tassels - 1), poleHeight - 84, 24);
        pen.disc(at.x, at.y + 3, 4.5).fill(i % 2 ? sun : edge);
    }
}

void drawLanterns(Pen& pen, const Span& span) {
    drawString(pen, span, poleHeight - 6, 30);
    for (int i = 0; i < 6; ++i) {
        const Point at = span.at((i + 0.5) / 6, poleHeight - 6, 30);
        const Colour colour = confetti[(i * 3 + 1) % std::size(confetti)];
        // Neighbours hang at different depths; the cord, ribs and caps are all measured from this
        // value, so they move along with the lantern.
        const double hang = i % 2 ? 34 : 20;
        pen.lines({at, {at.x, at.y + hang - 14}}).stroke(fade(ink, 0.7), 1.6);
        pen.oval(at.x, at.y + hang + 4, 18, 19)
            .gradient({at.x - 16, at.y}, {at.x + 16, at.y + 40}, lit(lit(colour)), colour);
        for (const double bend : {-9.0, 0.0, 9.0}) {
            pen.curve({at.x, at.y + hang - 14}, {at.x + bend * 1.3, at.y + hang - 6},
                      {at.x + bend * 1.3, at.y + hang + 14}, {at.x, at.y + hang + 22})
                .stroke(fade(outlineOf(colour), 0.35), 1.5);
        }
        pen.rect(at.x - 7, at.y + hang - 18, 14, 5, 2).rect(at.x - 7, at.y + hang + 21, 14, 5, 2).fill(sun);
    }
}

void drawFlowerChain(Pen& pen, const Span& span) {
    for (int i = 0; i <= 22; ++i) {
        const Point at = span.at(i / 22.0, poleHeight - 8, 36);
        pen.disc(at.x, at.y + i % 2 * 6, 12).fill(i % 2 ? leaf : mix(leaf, lime, 0.5));
    }
    for (int i = 0; i < 11; ++i) {
        // These places equal (2i + 1) / 22, so each flower sits on an odd leaf of the loop above.
        // That leaf is lowered by 6, close to the flower's own 5.
        const Point at = span.at((i + 0.5) / 11, poleHeight - 8, 36);
        const Colour colour = i % 3 == 0 ? magenta : i % 3 == 1 ? sun : pink;
        for (int k = 0; k < 5; ++k) {
            // Five petals stand 72 degrees apart; adding i turns each flower one radian further
            // than the last, so they don't look stamped.
            const double angle = k * 2 * pi / 5 + i;
            pen.disc(at.x + 8 * std::cos(angle), at.y + 5 + 8 * std::sin(angle), 7).fill(colour);
        }
        pen.disc(at.x, at.y + 5, 5).fill(snow);
    }
}

void drawHanging(Pen& pen, int kind, const Span& span) {
    pen.outlined(1.8, [&] {
        switch (kind) {
            case 1:
                // The lower row comes first because the upper pennants, 40 long, reach down over
                // its string.
                drawBunting(pen, span, poleHeight - 34, 26, 3);
                drawBunting(pen, span, poleHeight - 4, 16, 0);
                break;
            case 2:
                drawCloth(pen, span, cherry, sun, [&](Point at, int i) {
                    pen.star(at.x, at.y, i == 2 ? 23 : 15, i == 2 ? 11 : 7, 5, 3).fill(i == 2 ? sun : snow);
                });
                break;
            case 3:
                drawLanterns(pen, span);
                break;
            case 4:
                drawFlowerChain(pen, span);
                break;
            // Kind 5 ends up here, as would a number outside 1 to 5.
            default:
                drawCloth(pen, span, teal, pink, [&](Point at, int i) {
                    pen.at(at.x, at.y + 13, i % 2 ? 0.62 : 0.95, 0, [&] {
                        pen.moveTo({0, 12})
                            .curveTo({-42, -12}, {-22, -40}, {0, -22})
                            .curveTo({22, -40}, {42, -12}, {0, 12});
                        pen.fill(i % 2 ? snow : pink);
                    });
                });
        }
    });
}

// Indexed by kind - 1, so the order must follow the cases in drawHanging.
constexpr Colour poleColours[] = {pine, grape, cherry, snow, teal};

}  // namespace

Puppet banners(SpanPart part) {
    Puppet puppet;
    // The bone sits at the height where the cloth is fixed, so that scaling it stretches the cloth
    // downwards from the poles rather than up from the ground.
    puppet.skeleton.add(Bone{.name = "cloth", .y = poleHeight})
        .add(Slot{.name = "cloth", .bone = "cloth", .attachment = "cloth"});
    for (int kind = 1; kind <= 5; ++kind) {
        for (const auto& [ending, span] :
             {std::pair{"_ne", spanToLowerRight}, std::pair{"_nw", spanToUpperRight}}) {
            const std::string skin = "banner_" + std::to_string(kind) + ending;
            // The span is copied into the closure, since the list of pairs it comes from lasts
            // only as long as this loop.
            const auto draw = [=, span = span](Pen& pen) {
                if (part == SpanPart::top) return drawHanging(pen, kind, span);
                drawSpanPole(pen, {0, 0}, poleHeight, poleColours[kind - 1]);
            };
            // Both poles of a kind look alike, so one picture serves wherever it stands.
            const Point foot = part == SpanPart::back ? span.far : span.near;
            if (part == SpanPart::top) {
                puppet.wear("cloth", "cloth", {"town/" + skin, spanRoom, draw}, {0, poleHeight}, skin);
            } else {
                // The point is the bone's place seen from the picture's origin, here the pole's
                // foot, with y up. As foot.y runs down, a foot at {100, 50} would give {-100,
                // 286}.
                puppet.wear("cloth", "cloth",
                            {"town/banner_pole_" + std::to_string(kind), {-50, -270, 100, 310}, draw},
                            {-foot.x, poleHeight + foot.y}, skin);
            }
        }
    }
    BoneMoves& moves = puppet.skeleton.animation("idle").bones["cloth"];
    // Poles get the same animation with a constant scale of 1. For the cloth, a point 100 below
    // the bone moves 3.5 further down when wave gives 1.
    const double sway = part == SpanPart::top ? 0.035 : 0;
    moves.scale = cycle<PairKey>(
        4, 0, [=](double time, double phase) { return PairKey{time, 1, 1 + sway * wave(phase)}; });
    return puppet;
}

namespace {

struct Garland {
    Colour bulbs[3];
    enum class Bulb { ball, star, heart } shape;
    int strings;
};
constexpr Garland garlands[] = {{{mix(sun, snow, 0.4), sun, mix(sun, snow, 0.4)}, Garland::Bulb::ball, 1},
                                {{cherry, lime, sun}, Garland::Bulb::ball, 1},
                                {{sky, snow, blue}, Garland::Bulb::ball, 2},
                                {{pink, magenta, snow}, Garland::Bulb::heart, 1},
                                {{sun, tangerine, snow}, Garland::Bulb::star, 1},
                                {{coral, teal, lilac}, Garland::Bulb::ball, 2},
                                {{magenta, sun, sky}, Garland::Bulb::star, 2}};

// Shared by the dark bulbs and the glows, so that both land on the same spots. Height and sag must
// match the strings in drawGarland: 232 and 46 for the first, 198 and 30 for the second. The
// number passed on starts one higher on the second string, which shifts its colours and its parity
// against the first.
template <class Function>
void forEachBulb(const Garland& garland, Function visit) {
    constexpr int count = 13;
    for (int string = 0; string < garland.strings; ++string) {
        const double height = poleHeight - 4 - string * 34, sag = 46 - string * 16;
        for (int i = 0; i < count; ++i) {
            visit(spanToUpperRight.at((i + 0.5) / count, height, sag) + Point{0, 9}, i + string);
        }
    }
}

void drawBulb(Pen& pen, Point at, Garland::Bulb shape, double size, Colour colour) {
    switch (shape) {
        case Garland::Bulb::ball:
            pen.oval(at.x, at.y, 7 * size, 8.5 * size).fill(colour);
            break;
        case Garland::Bulb::star:
            pen.star(at.x, at.y, 12 * size, 6 * size, 5, 2).fill(colour);
            break;
        case Garland::Bulb::heart:
            // The heart's path has its tip near the origin and its body above, so it is lowered by
            // 8 to centre it on the bulb's place.
            pen.at(at.x, at.y + 8 * size, size * 0.62, 0, [&] {
                pen.moveTo({0, 2})
                    .curveTo({-32, -12}, {-17, -34}, {0, -21})
                    .curveTo({17, -34}, {32, -12}, {0, 2})
                    .fill(colour);
            });
    }
}

void drawGarland(Pen& pen, const Garland& garland) {
    drawSpanPole(pen, spanToUpperRight.far, poleHeight, grape);
    drawSpanPole(pen, spanToUpperRight.near, poleHeight, grape);
    pen.outlined(1.5, [&] {
        for (int string = 0; string < garland.strings; ++string) {
            drawString(pen, spanToUpperRight, poleHeight - 4 - string * 34, 46 - string * 16);
        }
        forEachBulb(garland, [&](Point at, int i) {
            drawBulb(pen, at, garland.shape, 1, dark(garland.bulbs[i % 3]));
        });
    });
}

// Every second bulb, shining.
void drawGlow(Pen& pen, const Garland& garland, int parity) {
    forEachBulb(garland, [&](Point at, int i) {
        if (i % 2 != parity) return;
        // A faint copy 1.7 times as large makes the halo and has to lie beneath the bulb itself.
        drawBulb(pen, at, garland.shape, 1.7, fade(garland.bulbs[i % 3], 0.3));
        drawBulb(pen, at, garland.shape, 1, lit(garland.bulbs[i % 3]));
        pen.disc(at.x - 2, at.y - 3, 2.6).fill(snow);
    });
}

}  // namespace

Puppet ledGarlands() {
    Puppet puppet;
    const std::string glows[] = {"even", "odd"};
    puppet.skeleton.add(Slot{.name = "garland", .attachment = "garland"});
    for (const std::string& slot : glows) puppet.skeleton.add(Slot{.name = slot, .attachment = slot});
    for (size_t i = 0; i < std::size(garlands); ++i) {
        const std::string skin = "led_garland_" + std::to_string(i + 1), name = "town/" + skin;
        const Garland& garland = garlands[i];
        // The closure may keep a reference because garland names an element of the constexpr
        // array, which outlives it; parity below is a loop variable and is copied.
        puppet.wear("garland", "garland", {name, spanRoom, [&](Pen& pen) { drawGarland(pen, garland); }},
                    {0, 0}, skin);
        for (int parity = 0; parity < 2; ++parity) {
            puppet.wear(glows[parity], glows[parity],
                        {name + "_" + glows[parity], spanRoom,
                         [&garland, parity](Pen& pen) { drawGlow(pen, garland, parity); }},
                        {0, 0}, skin);
        }
    }
    for (int parity = 0; parity < 2; ++parity) {
        puppet.skeleton.animation("idle").slots[glows[parity]].colour =
            cycle<ColourKey>(2, parity * 0.5, [](double time, double phase) {
                // The steep slope with the clamp holds a glow fully on from wave 1/3 upwards and
                // fully off from -1/3 downwards, with a short fade between. Without the clamp, a
                // wave of 1 would give an alpha of 2.
                return ColourKey{time, {1, 1, 1, std::clamp(0.5 + 1.5 * wave(phase), 0.0, 1.0)}};
            });
    }
    return puppet;
}

}  // namespace atelier
