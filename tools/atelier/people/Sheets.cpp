/*
 * Lays out three sheets on which the people can be looked over: chosen figures, a crowd dressed by
 * chance, and the cast with its poses. Each sheet names its size and a function that paints the
 * background first and then places the figures by their index, large and small. The positions are
 * worked out for these sizes and numbers of figures, so they have to change together. somePeople()
 * and byChance() supply the figures for the first two sheets, and the cast comes from its own
 * functions.
 */
#include "atelier/people/Sheets.h"

#include "atelier/people/cast.h"
#include "atelier/people/wardrobe.h"

namespace atelier::people {

namespace {

// Fields that are not named keep the defaults of Figure, so the first entry shows the plain figure
// with brown hair. The order counts: drawSomePeople() takes entries 0 and 4 again for its last
// row.
std::vector<Figure> somePeople() {
    return {
        // clang-format off
        {.hairColour = brown},
        {.build = 0, .skin = 4, .eyes = 2, .lips = 4, .hair = afro, .top = tunic, .bottom = shorts, .hairColour = black, .topColour = sun, .bottomColour = teal, .shoeColour = magenta, .iris = hazel},
        {.build = 2, .skin = 0, .lips = 2, .hair = mushroom, .glasses = 1, .top = hoodie, .bottom = turnedUp, .hairColour = ginger, .topColour = teal, .shoeColour = coral, .iris = green},
        {.skin = 3, .hair = flatTop, .hat = bandHat, .top = bandJacket, .shoes = boots, .hairColour = black, .bottomColour = white, .shoeColour = denim, .iris = hazel},
        {.build = 0, .skin = 0, .eyes = 2, .hair = braids, .top = striped, .bottom = dungarees, .shoes = boots, .hairColour = blond, .topColour = blue, .bottomColour = tangerine},
        {.skin = 2, .eyes = 2, .lips = 2, .hair = longHair, .hat = flower, .top = tankTop, .bottom = longSkirt, .shoes = slippers, .hairColour = black, .topColour = magenta, .bottomColour = grape, .iris = hazel},
        {.build = 2, .skin = 3, .lips = 4, .hair = buns, .glasses = 3, .top = quilted, .hairColour = black, .topColour = grape, .bottomColour = teal, .iris = hazel},
        {.skin = 0, .hair = spikes, .top = tankTop, .bottom = shorts, .shoes = skates, .hairColour = teal, .topColour = white, .bottomColour = cherry, .shoeColour = grape, .iris = green},
        {.build = 0, .skin = 2, .eyes = 4, .lips = 2, .hair = topKnot, .top = hoodie, .bottom = flares, .held = 2, .hairColour = black, .topColour = tangerine, .bottomColour = grape, .shoeColour = white},
        {.build = 2, .eyes = 2, .hair = ponytail, .hat = bow, .bottom = skirt, .shoes = slippers, .hairColour = ginger, .topColour = sky, .bottomColour = magenta, .shoeColour = cherry},
        {.skin = 2, .lips = 4, .hair = curls, .hat = helmet, .top = striped, .bottom = dungarees, .shoes = boots, .hairColour = black, .topColour = sun, .shoeColour = tangerine, .iris = hazel},
        {.build = 0, .skin = 3, .eyes = 2, .hair = buns, .hat = crown, .top = butterfly, .bottom = tutu, .shoes = slippers, .hairColour = black, .topColour = magenta, .bottomColour = pink, .shoeColour = grape, .iris = hazel},
        mayorsFigure(),
        {.skin = 4, .lips = 2, .hair = bob, .hat = headphones, .top = hoodie, .bottom = shorts, .hairColour = magenta, .topColour = sky, .bottomColour = grape, .shoeColour = white, .iris = hazel},
        {.build = 0, .lips = 3, .hair = bob, .hat = beret, .top = striped, .shoes = slippers, .held = 4, .topColour = blue, .bottomColour = white, .shoeColour = teal, .iris = green},
        {.skin = 0, .hair = curls, .hat = partyCone, .top = quilted, .bottom = turnedUp, .shoes = clownShoes, .scarf = ruff, .held = 1, .hairColour = ginger, .topColour = sky, .bottomColour = coral, .shoeColour = cherry},
        {.build = 2, .skin = 4, .eyes = 2, .lips = 4, .hair = longHair, .hat = sunHat, .top = poncho, .bottom = longSkirt, .shoes = slippers, .hairColour = black, .topColour = leaf, .bottomColour = tangerine, .shoeColour = white, .iris = hazel},
        {.build = 0, .skin = 2, .hat = cap, .bottom = flares, .held = 3, .hairColour = black, .topColour = lilac, .bottomColour = teal, .shoeColour = tangerine, .iris = hazel},
        {.skin = 3, .lips = 2, .hair = braids, .hat = bobbleHat, .top = raincoat, .shoes = boots, .scarf = woollenScarf, .hairColour = black, .topColour = sun, .shoeColour = cherry, .iris = green},
        {.build = 2, .hair = flatTop, .glasses = 2, .top = tankTop, .bottom = shorts, .shoes = skates, .hairColour = black, .topColour = tangerine, .bottomColour = teal, .shoeColour = magenta, .iris = hazel},
        // clang-format on
    };
}

void drawSomePeople(Pen& pen) {
    Brush brush(pen);
    brush.fill(box(0, 0, 1600, 1000), cream);
    // The strip of grass for the small row; it lies between the second large row at 559 and the
    // turned figures at 968.
    brush.fill(box(0, 572, 1600, 104), grass);
    const std::vector<Figure> people = somePeople();
    for (size_t i = 0; i < people.size(); ++i) {
        // Ten to a row: figure 13 stands in column 3 of the second row, at (560, 559).
        const double x = 80 + double(i % 10) * 160, y = 273 + double(i / 10) * 286;
        brush.at(x, y, 0.95, 0, [&] { drawFigure(brush, people[i]); });
        // All twenty stand in one row here, the last at 42 + 19 * 79.8 = 1558, still inside the
        // width of 1600.
        brush.at(42 + double(i) * 79.8, 668, 0.3, 0, [&] { drawFigure(brush, people[i]); });
    }
    const Turns turns[] = {{}, {2, 6, 122, -5}, {-5, -9, -44, -22, true}};
    for (int i = 0; i < 3; ++i) {
        for (int build = 0; build < 3; ++build) {
            // The first group shows entry 4 without a turn, the other two the plain figure in a
            // turn each. Every group goes through the three builds, which replace the figure's
            // own.
            Figure figure = people[i == 0 ? 4 : 0];
            figure.build = build;
            brush.at(90 + i * 400 + build * 130, 968, 0.94, 0, [&] { drawFigure(brush, figure, turns[i]); });
        }
    }
}

Figure byChance(unsigned seed) {
    const auto roll = [&](int from, int to) {
        // Both ends can come up, hence the + 1: roll(0, 2) splits the range of scatter() into
        // three equal parts. The seed moves on with each roll, so another roll in between changes
        // everything after it.
        return from + static_cast<int>(scatter(seed += 7919) * (to - from + 1));
    };
    // The lists have 16 and 8 entries, which the rolls to 15 and to 7 below rely on. A colour
    // added here is picked only once those limits grow too.
    constexpr Colour cloths[] = {cherry, coral, tangerine, sun,  leaf,    mint,  teal,  sky,
                                 blue,   grape, lilac,     pink, magenta, white, denim, wood};
    constexpr Colour hairs[] = {brown, black, ginger, blond, silver, teal, magenta, blue};
    // A range that starts below 0 makes going without more likely: the hat's rolls from -4 to 0,
    // five of them, all end as 0. The fields are filled from top to bottom, so their order decides
    // which roll each one gets.
    return {.build = roll(0, 2),
            .skin = roll(0, 4),
            .eyes = roll(1, eyesCount),
            .lips = roll(1, lipsCount),
            .hair = roll(1, hairCount),
            .hat = std::max(0, roll(-4, hatCount)),
            .glasses = std::max(0, roll(-6, glassesCount)),
            .top = roll(1, topCount),
            .bottom = roll(1, bottomCount),
            .shoes = roll(1, shoesCount),
            .scarf = std::max(0, roll(-3, scarfCount)),
            .held = std::max(0, roll(-3, heldCount)),
            .hairColour = hairs[roll(0, 7)],
            .topColour = cloths[roll(0, 15)],
            .bottomColour = cloths[roll(0, 15)],
            .shoeColour = cloths[roll(0, 15)],
            .iris = roll(0, 1) ? hazel : irisBase};
}

void drawCrowd(Pen& pen) {
    Brush brush(pen);
    brush.fill(box(0, 0, 2560, 1500), glass);
    brush.fill(box(0, 1280, 2560, 220), grass);
    for (int i = 0; i < 100; ++i) {
        // The seed depends on the index alone, so the same hundred people come back on every run.
        const Figure figure = byChance(static_cast<unsigned>(i) * 101 + 5);
        // Twenty to a row: figure 37 is in column 17 of row 1, at (2240, 506).
        brush.at(64 + i % 20 * 128, 250 + i / 20 * 256, 0.88, 0, [&] { drawFigure(brush, figure); });
        // The same figure once more on the grass, small and fifty to a row; the last stands at
        // (2525, 1470).
        brush.at(26 + i % 50 * 51, 1370 + i / 50 * 100, 0.25, 0, [&] { drawFigure(brush, figure); });
    }
}

void drawHelpers(Brush& brush) {
    const HelperMood moods[] = {HelperMood::greeting, HelperMood::pointing, HelperMood::cheering,
                                HelperMood::thinking, HelperMood::worried,  HelperMood::laughing};
    // Placed at 500, a hundred below the band of 400 that castSheet() keeps them in, so the lower
    // part of each helper is cut off.
    for (int i = 0; i < 6; ++i) act(brush, 150 + i * 300, 500, 1.7, helper(), helperPose(moods[i]));
}

void drawEverybody(Brush& brush) {
    // The mayor comes first, then the neighbours, then the grumblers twice, once in each temper.
    std::vector<Actor> all{{mayor(), waving(), grape}};
    for (const auto& group : {neighbours(), grumblers(Temper::sulking), grumblers(Temper::cheered)}) {
        all.insert(all.end(), group.begin(), group.end());
    }
    for (size_t i = 0; i < all.size(); ++i) {
        const double x = 80 + double(i) * 150;
        // The panels are as wide as the step from one to the next, so they touch. Twelve fit on
        // the sheet: the last is centred on 1730 and ends at 1805 of 1820.
        brush.fill(box(x - 75, 400, 150, 320), mix(all[i].backdrop, snow, 0.5));
        groundShadow(brush, x, 702, 40);
        act(brush, x, 700, 0.95, all[i].who, all[i].pose);
        // The smaller the copy, the higher its line weight, 1.45 at 0.15 against 1.25 at 0.3, so
        // that the outlines don't fade away.
        brush.weighted(1.25, [&] { act(brush, x - 30, 820, 0.3, all[i].who, all[i].pose); });
        brush.weighted(1.45, [&] { act(brush, x + 30, 820, 0.15, all[i].who, all[i].pose); });
    }
}

}  // namespace

Sheet figureSheet() { return {"figures", 1600, 1000, drawSomePeople}; }

Sheet crowdSheet() { return {"crowd", 2560, 1500, drawCrowd}; }

Sheet castSheet() {
    return {"cast", 1820, 850, [](Pen& pen) {
                Brush brush(pen);
                brush.fill(box(0, 0, 1820, 850), grass);
                // The helpers are held inside the upper band, as they would otherwise reach into
                // the row of panels that starts at 400.
                brush.inside(box(0, 0, 1820, 400), [&] {
                    brush.fill(box(0, 0, 1820, 400), glass);
                    drawHelpers(brush);
                });
                drawEverybody(brush);
            }};
}

}  // namespace atelier::people
