// Houses that are what they offer: one knows them by their outline.
#include "atelier/town/bits/Plants.h"
#include "atelier/town/building/forms.h"
#include "atelier/town/landmarks/shapes.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace atelier {
namespace {

// Half a ring standing upright and facing the lower left, 100 units to a cell.
Pen& halfRing(Pen& pen, double outer, double inner) {
    constexpr int corners = 24;
    Points ring;
    for (int i = 0; i <= corners; ++i) {
        const double angle = pi + pi * i / corners;
        ring.push_back({outer * std::cos(angle), outer * std::sin(angle)});
    }
    for (int i = corners; i >= 0; --i) {
        const double angle = pi + pi * i / corners;
        ring.push_back({inner * std::cos(angle), inner * std::sin(angle)});
    }
    return pen.poly(ring);
}

// A wing as sailors have it drawn on their arms. The side is 1 for the right one and -1 for the left.
void buildWing(Pen& pen, Point root, double side, double size) {
    const auto wing = [&](double share, Colour colour) {
        pen.scaled(share, share, [&] {
            pen.moveTo({-4, 8})
                .curveTo({10, -44}, {62, -84}, {122, -78})
                .curveTo({128, -54}, {112, -42}, {98, -44})
                .curveTo({102, -22}, {84, -10}, {70, -16})
                .curveTo({70, 4}, {52, 12}, {40, 4})
                .curveTo({34, 22}, {8, 26}, {-4, 8})
                .close()
                .solid(colour, 0, 6);
        });
    };
    pen.at(root, [&] {
        pen.scaled(side * size, size, [&] {
            wing(1, mix(sky, snow, 0.45));
            wing(0.66, snow);
        });
    });
}

// The golden horn of a gramophone. It rises from the roof, bends and opens towards the street.
void buildHorn(Masonry& site, Point foot, double z, double size) {
    const Point from = project(foot.x, foot.y, z), bend = from + Point{26, -118} * size,
                mouth = from + Point{-34, -150} * size;
    constexpr int slices = 46;
    const auto petals = [&](Point at, double radius, double flatness) -> Pen& {
        constexpr int corners = 72;
        Points rim;
        for (int i = 0; i < corners; ++i) {
            const double angle = 2 * pi * i / corners;
            const double reach = radius * (1 + 0.055 * std::abs(std::sin(4 * angle)));
            rim.push_back(at + Point{reach * std::cos(angle), reach * flatness * std::sin(angle)});
        }
        return site.pen.poly(rim);
    };
    for (int i = 0; i <= slices; ++i) {
        const double t = double(i) / slices, back = 1 - t;
        const Point at = from * (back * back) + bend * (2 * t * back) + mouth * (t * t);
        const double radius = size * (9 + 60 * std::pow(t, 2.8)), flatness = 0.62 + 0.3 * t;
        petals(at, radius, flatness)
            .gradient(at - Point{radius, radius}, at + Point{radius, radius}, lit(sun),
                      mix(dark(sun), tangerine, 0.5));
    }
    const double radius = 69 * size;
    petals(mouth, radius, 0.92).fill(lit(sun));
    const Colour throat = site.recipe.accent;
    for (int i = 0; i < 6; ++i) {  // the deeper, the darker
        const double share = 0.87 - 0.145 * i;
        const Point at = mouth + (from + Point{30, -86} * size - mouth) * (0.07 * i);
        petals(at, radius * share, 0.92)
            .fill(mix(mix(throat, pink, 0.45), mix(dark(throat), ink, 0.6), i / 5.0));
    }
}

}  // namespace

// An open-air stage under a shell.
void buildShell(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, middle = n / 2 - 0.05, deck = plotHeight + 0.22;
    const Plan backstage{site.isCheerful() ? 0.35 : 0.95, n - 1.05, n - 0.35, n - 0.25, 0.12};
    const double top = site.block({.plan = backstage,
                                   .z = plotHeight,
                                   .storeys = recipe.storeys + (site.isSplendid() ? 1 : 0),
                                   .wall = recipe.wall});
    site.roof(RoofShape::flat, backstage, top, 0, recipe.wall);

    const Plan stage{0.3, 0.62, n - 0.4, n - 0.95, 0.3};
    castShadow(site.pen, stage, 0.2, 0.2, plotHeight);
    slab(site.pen, stage, plotHeight, deck, recipe.second);
    flat(site.pen, grown(stage, -0.08), deck).fill(mix(wood, sand, 0.55));

    // From its back to its mouth the shell widens in bands of two colours.
    const double mouth = (n / 2 - 0.42) * (site.isSplendid() ? 1 : site.isCheerful() ? 0.95 : 0.82);
    const double back = n - 1.0, front = n - 1.0 - 0.95 * mouth;
    constexpr int slices = 60, bands = 5;
    upright(site.pen, middle, back, deck,
            [&] { halfRing(site.pen, 62 * mouth, 0).fill(mix(recipe.top, ink, 0.3)); });
    for (int i = 0; i <= slices; ++i) {
        const double way = double(i) / slices, radius = 100 * mouth * (0.62 + 0.38 * std::sqrt(way));
        const bool isEdge = i == slices;
        const Colour band = int(way * bands * 0.999) % 2 ? mix(recipe.second, snow, 0.3) : recipe.top;
        upright(site.pen, middle, back + (front - back) * way, deck, [&] {
            halfRing(site.pen, radius, radius - 13).fill(isEdge ? site.trim : mix(band, dark(band), 0.5));
            if (!isEdge) halfRing(site.pen, radius - 9, radius - 13).fill(mix(band, lit(band), 0.4));
        });
    }
    if (site.isSplendid()) {
        upright(site.pen, middle, front - 0.02, deck, [&] {
            for (int i = 0; i <= 14; ++i) {
                const double angle = pi + pi * (i + 0.3) / 14.6, radius = 100 * mouth - 6.5;
                site.pen.disc(radius * std::cos(angle), radius * std::sin(angle), 5)
                    .fill(confetti[unsigned(i) % std::size(confetti)]);
            }
        });
    }
    for (int i = 0; i < 2; ++i) {  // steps up to the stage
        slab(site.pen, {middle - 0.3, 0.38 + 0.12 * i, middle + 0.3, 0.62, 0.02}, plotHeight,
             plotHeight + 0.08 * (i + 1), site.trim);
    }
    if (site.isCheerful()) {
        for (const double side : {-1.0, 1.0}) {
            site.pen.at(project(middle + side * (n / 2 - 0.5), 0.5, plotHeight),
                        [&] { drawBush(site.pen, 0.6, leaf, 5, recipe.top); });
        }
    }
    if (site.isSplendid()) {
        site.flag(stage.x0 + 0.1, stage.y0 + 0.15, deck, 110);
        site.flag(stage.x1 - 0.1, stage.y0 + 0.15, deck, 110);
    }
    site.landmark(middle, front - 0.12, deck, 0.24 + 0.06 * n + 0.03 * site.level);
}

// A house behind an arched front with glowing tubes, like the music box of a bar.
void buildJukebox(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, middle = n / 2 - 0.05, half = n / 2 - (site.isCheerful() ? 0.45 : 0.72);
    const Plan plan{middle - half + 0.08, 0.95, middle + half - 0.08, n - (site.isCheerful() ? 0.3 : 0.75),
                    0.06};
    const double eaves =
        site.block({.plan = plan, .z = plotHeight, .storeys = recipe.storeys, .wall = recipe.wall});
    const double roof = site.roof(RoofShape::flat, plan, eaves, 0, recipe.wall);
    if (site.isSplendid()) {  // the whole house has become a gramophone
        site.partyLights(grown(plan, 0.08), eaves + 0.05);
        const Point plate = plan.centre() + Point{0.12, 0.05};
        castShadow(site.pen, circle(plate.x, plate.y, 0.74), 0.12, 0.2, roof);
        slab(site.pen, circle(plate.x, plate.y, 0.78), roof + 0.06, roof + 0.14, mix(ink, grape, 0.3));
        for (int i = 0; i < 8; ++i) {
            const Colour groove =
                i > 5 ? (i == 6 ? recipe.accent : sun) : mix(ink, grape, i % 2 ? 0.42 : 0.18);
            flat(site.pen, circle(plate.x, plate.y, i == 7 ? 0.08 : 0.76 - 0.085 * i), roof + 0.14)
                .fill(groove);
        }
        buildHorn(site, {plan.x1 - 0.5, plan.y1 - 0.28}, roof, 1.4);
    }

    const double front = 0.72, arch = eaves + 0.2, foot = 100 * (arch - plotHeight);
    const auto outline = [&](double inwards) -> Pen& {
        const double radius = 100 * half - inwards;
        Points points{{-radius, foot}};
        for (int i = 0; i <= 28; ++i) {
            const double angle = pi + pi * i / 28;
            points.push_back({radius * std::cos(angle), radius * std::sin(angle)});
        }
        points.push_back({radius, foot});
        return site.pen.poly(points);
    };
    const Colour tubes[] = {recipe.accent, recipe.second, teal};
    cutOut(
        site.pen, {middle, front}, arch, 0.3, recipe.top, [&]() -> Pen& { return outline(0); },
        [&] {
            const int count = site.isCheerful() ? 3 : 2;
            for (int i = 0; i < count; ++i) {
                outline(11 + 17 * i).fill(outlineOf(recipe.top));
                outline(14 + 17 * i).fill(site.isCheerful() ? tubes[i] : mix(tubes[i], recipe.top, 0.5));
                if (site.isCheerful()) outline(17 + 17 * i).stroke(fade(snow, 0.75), 2.5);
            }
            outline(11 + 17 * count).fill(mix(recipe.second, snow, 0.5));
        });
    {
        Wall wall(site.pen, Side::left, middle, front, plotHeight);
        drawDoor(wall, {-0.18, 0.36, 0.62, recipe.accent, site.trim, site.isCheerful()});
    }
    for (const double side : {-1.0, 1.0}) {
        site.pen.at(project(middle + side * (half + 0.05), 0.4, plotHeight),
                    [&] { drawBush(site.pen, 0.55, leaf, 3, recipe.accent); });
    }
    site.sign(middle, front - 0.04, arch - 0.3, 0.2 + 0.07 * n + 0.01 * site.level);
}

// Bulging parts in a bow around a terrace: the house is a croissant.
void buildCrescent(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, x = n - 0.72, y = 0.78, bow = n * 0.48;
    struct Part {
        double x, y, radius, height;
        bool isMiddle;
    };
    std::vector<Part> parts;
    const int half = site.isCheerful() ? 3 : 2;
    for (int i = -half; i <= half; ++i) {
        const double angle = pi * (0.75 + 0.165 * i), size = 1 - 0.13 * std::abs(i);
        // The best one rises towards its middle like dough in the oven.
        const double risen = site.isSplendid() ? 1.25 * std::pow(1 - std::abs(i) / 3.0, 1.3) : 0;
        parts.push_back({x + bow * std::cos(angle), y + bow * std::sin(angle), 0.2 * n * size,
                         ((site.storeys - 0.35 + 0.5 * size) * size + risen) * storeyHeight, i == 0});
    }
    std::sort(parts.begin(), parts.end(), [](const Part& a, const Part& b) { return a.x - a.y < b.x - b.y; });
    double top = 0;
    for (const Part& part : parts) {
        const Colour crust = mix(recipe.top, dark(recipe.top), part.isMiddle ? 0 : 0.2);
        site.tower({.x = part.x,
                    .y = part.y,
                    .radius = part.radius,
                    .z = plotHeight,
                    .top = plotHeight + part.height,
                    .wall = recipe.wall,
                    .roof = RoofShape::flat});
        plump(site.pen, circle(part.x, part.y, part.radius + 0.12), plotHeight + part.height - 0.04,
              part.radius * 0.62, [=](double around, double) {
                  return int(around * 12) % 2 ? crust : mix(crust, lit(crust), 0.5);
              });
        if (part.isMiddle) top = plotHeight + part.height + part.radius * 1.1;
    }
    const Part& middle =
        *std::find_if(parts.begin(), parts.end(), [](const Part& part) { return part.isMiddle; });
    site.roundDoor(0.5, middle.x, middle.y, middle.radius);
    flat(site.pen, circle(x - 0.1, y + 0.12, bow * 0.42), plotHeight).fill(mix(recipe.second, snow, 0.3));
    // Guests sit on both sides of the way to the door.
    if (site.isCheerful()) site.parasol(x + 0.1, y + 0.62, plotHeight, sun);
    site.parasol(x - 0.62, y - 0.1, plotHeight, recipe.accent);
    if (site.isSplendid()) {
        site.parasol(x - 0.12, y - 0.58, plotHeight, sun);
        for (const Part* end : {&parts[parts.size() - 1], &parts[parts.size() - 2]})
            site.flag(end->x, end->y, plotHeight + end->height + end->radius, 50);
    }
    site.landmark(middle.x, middle.y, top - 0.1,
                  0.14 + 0.06 * n + 0.03 * site.level + (site.isSplendid() ? 0.14 : 0));
}

// Domes like soap bubbles over a low house, and a pool in front.
void buildBaths(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    const Plan house{0.3, 1.55, n - 0.3, n - 0.25, 0.18};
    const double roof = site.terrace(
        house,
        site.block(
            {.plan = house, .z = plotHeight, .storeys = 1, .wall = recipe.wall, .doorAt = int(n) - 1}));
    const Point centre = house.centre();
    const auto bubble = [&](double x, double y, double radius, double drum) {
        castShadow(site.pen, circle(x, y, radius), 0.14, 0.2, roof);
        site.tower({.x = x,
                    .y = y,
                    .radius = radius,
                    .z = roof,
                    .top = roof + drum,
                    .wall = recipe.second,
                    .roof = RoofShape::dome,
                    .roofHeight = radius * 0.95,
                    .hasFlag = radius > 0.5});
    };
    const double small = 0.1 * n, reachX = house.width() / 2 - small - 0.1,
                 reachY = house.depth() / 2 - small - 0.08;
    const double raised = site.isSplendid() ? 0.72 : site.isCheerful() ? 0.3 : 0.08;
    if (site.isCheerful()) {
        bubble(centre.x - reachX, centre.y + reachY, small, 0.14);
        bubble(centre.x + reachX, centre.y + reachY, small, 0.14);
    }
    bubble(centre.x, centre.y, house.depth() * 0.36, raised);
    bubble(centre.x - reachX, centre.y - reachY, small, 0.14);
    bubble(centre.x + reachX, centre.y - reachY, small, 0.14);
    if (site.isSplendid()) site.partyLights(grown(house, 0.08), roof - 0.05);

    site.pool({0.35, 0.3, n * 0.62, 1.2, 0.4}, plotHeight);
    site.shrubs(n * 0.7, n - 0.3, 0.35, plotHeight, 0.55);
    if (site.isSplendid()) site.parasol(n * 0.7, 0.95, plotHeight, recipe.accent);
    site.landmark(n * 0.3, 0.72, plotHeight + 0.05, 0.2 + 0.05 * n + 0.04 * site.level);
}

// A white chapel with a spire, for those who say yes.
void buildChapel(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, middle = n * 0.42;
    const Plan nave{middle - 0.72, 1.05, middle + 0.72, n - 0.3, 0.03};
    const double eaves = site.block(
        {.plan = nave, .z = plotHeight, .storeys = std::max(1, site.storeys - 1), .wall = recipe.wall});
    drawGable(site.pen, {.plan = nave,
                         .z = eaves,
                         .height = 0.95,
                         .colour = recipe.top,
                         .wall = recipe.wall,
                         .overhang = 0.1,
                         .runsAlongX = false});
    if (site.isSplendid()) site.partyLights(grown(nave, 0.08), eaves - 0.05);
    const Plan belfry{middle - 0.36, 0.6, middle + 0.36, 1.32, 0.03};
    const double floor = site.block({.plan = belfry,
                                     .z = plotHeight,
                                     .storeys = std::max(1, site.storeys - 1) + (site.isCheerful() ? 1 : 0),
                                     .wall = mix(recipe.wall, recipe.second, 0.5),
                                     .doorAt = 0});
    double top = floor;
    if (site.isCheerful()) {  // where the bells hang
        top = floor + 0.5;
        slab(site.pen, grown(belfry, 0.05), floor, floor + 0.07, site.trim);
        loft(site.pen, grown(belfry, -0.04), {{floor + 0.07, 0}, {top, 0}}, recipe.second);
        for (const Side side : bothSides) {
            const bool isLeft = side == Side::left;
            Wall wall(site.pen, side, isLeft ? belfry.centre().x : belfry.x1 - 0.04,
                      isLeft ? belfry.y0 + 0.04 : belfry.centre().y, floor + 0.07);
            wall.arch(-0.17, 0.03, 0.34, 0.36).fill(wall.tone(mix(ink, grape, 0.4)));
            wall.oval(0, 0.15, 0.1, 0.11, sun);
        }
    }
    const double peak =
        site.roof(RoofShape::cone, grown(belfry, -0.01), top, site.isSplendid() ? 1.25 : 0.95, recipe.wall);
    site.pen.at(project(belfry.centre().x, belfry.centre().y, peak), [&] {
        site.pen.moveTo({0, 4})
            .curveTo({-26, -12}, {-14, -32}, {0, -20})
            .curveTo({14, -32}, {26, -12}, {0, 4})
            .fill(site.isCheerful() ? cherry : site.trim);
    });
    // Rose petals lead to the door.
    flat(site.pen, {middle - 0.17, 0.08, middle + 0.17, 0.6, 0.02}, plotHeight)
        .fill(mix(recipe.top, snow, 0.25));
    if (site.isCheerful()) {
        for (const double side : {-1.0, 1.0}) {
            for (const double y : {0.2, 0.46}) {
                site.pen.at(project(middle + side * 0.34, y, plotHeight),
                            [&] { drawBush(site.pen, 0.4, leaf, 4, pink); });
            }
        }
    }
    site.sign(middle, n * 0.76, eaves + 0.84, 0.22 + 0.07 * n + 0.03 * site.level);
    site.shrubs(nave.x1 + 0.2, n - 0.2, 0.5, plotHeight, 0.5);
}

// Two wings around a yard that is open to the street.
void buildWings(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, deep = 0.3 * n;
    const Plan back{0.3, n - 0.3 - deep, n - 0.35, n - 0.3, 0.1};
    const Plan side{0.3, 0.45, 0.3 + deep, n - 0.3 - deep, 0.1};
    const double height = 0.5;
    site.roof(back,
              site.block(
                  {.plan = back, .z = plotHeight, .storeys = site.storeys, .wall = recipe.wall, .doorAt = 3}),
              height);
    if (site.isSplendid()) site.partyLights(grown(back, 0.05), plotHeight + storeyHeight);
    site.roof(side,
              site.block({.plan = side,
                          .z = plotHeight,
                          .storeys = std::max(1, site.storeys - 1),
                          .wall = recipe.second,
                          .doorAt = 1}),
              height);
    const double x = side.x1 + 0.02, y = back.y0 - 0.02;
    site.tower({.x = x,
                .y = y,
                .radius = 0.11 * n,
                .z = plotHeight,
                .top = plotHeight + site.storeys * storeyHeight + (site.isSplendid() ? 0.5 : 0.1),
                .wall = mix(recipe.second, snow, 0.4),
                .roof = RoofShape::cone,
                .roofHeight = 0.9});
    const Plan yard{side.x1 + 0.35, 0.35, n - 0.35, back.y0 - 0.35, 0.4};
    flat(site.pen, yard, plotHeight).fill(site.isCheerful() ? mix(leaf, lime, 0.55) : mix(grass, sand, 0.5));
    if (site.isCheerful()) {
        for (const Point at : {Point{yard.x0 + 0.2, yard.y1 - 0.1}, Point{yard.x1 - 0.1, yard.y1 - 0.2}})
            site.pen.at(project(at.x, at.y, plotHeight), [&] { drawTree(site.pen, 0.62, leaf, 3); });
    }
    site.landmark(yard.centre().x, yard.centre().y - 0.15, plotHeight, 0.22 + 0.07 * n + 0.04 * site.level);
    site.shrubs(yard.x0, yard.x1, 0.3, plotHeight, 0.45);
}

// Narrow and tall, its gable cut in steps.
void buildSteppedGable(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, middle = n / 2, half = 0.27 * n;
    const Plan plan{middle - half, 0.62, middle + half, n - 0.3, 0.02};
    const double eaves = site.block({.plan = plan,
                                     .z = plotHeight,
                                     .storeys = site.storeys + (site.isSplendid() ? 1 : 0),
                                     .wall = recipe.wall,
                                     .doorAt = 1});
    const double peak = 0.72;
    drawGable(site.pen, {.plan = plan,
                         .z = eaves,
                         .height = peak,
                         .colour = recipe.second,
                         .wall = recipe.wall,
                         .overhang = 0.04,
                         .runsAlongX = false});
    const auto gable = [&](double wider) {
        constexpr int count = 3;
        Points right{{100 * half + wider, 0}};
        for (int i = 0; i < count; ++i) {
            const double up = -100 * (peak + 0.16) * (i + 1) / count - wider;
            right.push_back({100 * half * (1 - 0.31 * i) + wider, up});
            right.push_back({i + 1 < count ? 100 * half * (0.69 - 0.31 * i) + wider : 0, up});
        }
        Points outline = right;
        for (auto corner = right.rbegin(); corner != right.rend(); ++corner)
            outline.push_back({-corner->x, corner->y});
        return outline;
    };
    cutOut(
        site.pen, {middle, plan.y0 - 0.04}, eaves - 0.02, 0.12, site.trim,
        [&]() -> Pen& { return site.pen.poly(gable(5)); },
        [&] { site.pen.poly(gable(0)).fill(recipe.wall); });
    const double tip = eaves + peak + 0.1;
    if (site.isSplendid()) {
        site.partyLights(grown(plan, 0.05), eaves - 0.02);
        const Point heart = project(middle, plan.y0, tip + 0.34);
        buildWing(site.pen, heart + Point{22, 6}, 1, 0.9);
        buildWing(site.pen, heart + Point{-22, -14}, -1, 0.9);
    }
    site.sign(middle, plan.y0 - 0.04, tip,
              0.14 + 0.06 * n + 0.04 * site.level + (site.isSplendid() ? 0.08 : 0));
    site.shrubs(0.25, middle - half, 0.4, plotHeight, 0.45);
}

}  // namespace atelier
