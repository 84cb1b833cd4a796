// Storeys on top of each other, each pile with an outline of its own.
#include "atelier/town/bits/Plants.h"
#include "atelier/town/building/forms.h"

#include <cmath>

namespace atelier {
namespace {

// Things in a row along the rim of a round ledge, as far as one sees it.
template <class Draw>
void aroundRim(double x, double y, double radius, int count, Draw draw) {
    for (int i = 0; i < count; ++i) {
        const double angle = pi * (-0.98 + 0.96 * i / (count - 1));
        draw(x + radius * std::cos(angle), y + radius * std::sin(angle), i);
    }
}

// For guests who arrive late: red, between golden posts.
void layCarpet(Masonry& site, Plan house) {
    const double x = house.x0 + house.width() * 0.68;
    flat(site.pen, {x - 0.26, 0.1, x + 0.26, house.y0, 0.02}, plotHeight).fill(cherry);
    flat(site.pen, {x - 0.19, 0.1, x + 0.19, house.y0, 0.02}, plotHeight).fill(mix(cherry, coral, 0.5));
    for (double y = house.y0 - 0.1; y > 0.1; y -= 0.4) {
        for (const double side : {-0.36, 0.36}) {
            loft(site.pen, circle(x + side, y, 0.05), {{plotHeight, 0}, {plotHeight + 0.3, -0.02}}, sun);
            ball(site.pen, x + side, y, plotHeight + 0.28, 0.07, sun);
        }
    }
}

}  // namespace

// The crown of the tree on the roof has swallowed the top of the house. Guests live in it.
void growCrown(Masonry& site, double x, double y, double z) {
    const auto leaves = [&](double dx, double dy, double up, double radius, unsigned seed) {
        const Point at = project(x + dx, y + dy, z + up);
        drawFoliage(site.pen, at.x, at.y, radius, leaf, seed);
        site.pen.at(
            at, [&] { drawBlossoms(site.pen, 0, radius * 0.72, 7, site.recipe.landmarkSecond, seed + 3); });
    };
    const auto hut = [&](double dx, double dy, double up) {
        const double eaves = z + up + 0.78;
        site.tower({.x = x + dx,
                    .y = y + dy,
                    .radius = 0.34,
                    .z = z + up,
                    .top = eaves,
                    .wall = mix(sand, snow, 0.3),
                    .roof = RoofShape::flat});
        loft(site.pen, circle(x + dx, y + dy, 0.34),
             rings(12,
                   [=](double t) { return Ring{eaves + 0.08 + 0.66 * t, 0.14 - 0.48 * std::pow(t, 0.8)}; }),
             tiles(site.recipe.accent, 12), 9);
        site.flag(x + dx, y + dy, eaves + 0.72, 34);
    };
    leaves(-0.25, 0.45, 1.0, 124, 2);
    leaves(1.0, 0.95, 0.5, 112, 4);
    leaves(-0.95, -0.75, 0.55, 112, 5);
    hut(0.78, 0.5, 0.55);
    hut(-0.5, -0.68, 0.5);
    leaves(1.3, 0.95, -0.02, 92, 6);
    leaves(-0.95, -1.25, 0.02, 92, 7);
    leaves(0.5, -0.45, 0.1, 104, 8);
    // A swing, for the view.
    const Point branch = project(x + 1.5, y + 0.95, z - 0.4), seat = branch + Point{0, 86};
    for (const double side : {-11.0, 11.0})
        site.pen.lines({branch + Point{side, 0}, seat + Point{side, 0}}).stroke(mix(wood, sand, 0.4), 2.4);
    site.pen.rect(seat.x - 16, seat.y - 3, 32, 7, 2).fill(site.recipe.accent);
}

void buildCake(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, x = n / 2 + 0.05, y = n / 2 + 0.05;
    const double widest = n / 2 - 0.42, step = recipe.isShop ? 0.3 : 0.17;
    const bool isTreeHouse = site.isSplendid() && !recipe.isShop;
    const int storeys = site.storeys - (isTreeHouse ? 1 : 0);
    double z = plotHeight;
    for (int i = 0; i < storeys; ++i) {
        const double radius = widest - step * i;
        if (i > 0) castShadow(site.pen, circle(x, y, radius), 0.16, 0.2, z);
        site.tower({.x = x,
                    .y = y,
                    .radius = radius,
                    .z = z,
                    .top = z + storeyHeight,
                    .wall = i % 2 ? recipe.second : recipe.wall,
                    .roof = RoofShape::flat});
        z += storeyHeight + 0.15;
        if (!site.isCheerful()) continue;
        const double rim = radius - (i + 1 == storeys ? 0.1 : step * 0.42);
        aroundRim(x, y, rim, int(rim * (recipe.isShop ? 9 : 8)), [&](double px, double py, int k) {
            if (recipe.isShop)
                ball(site.pen, px, py, z, 0.07, k % 2 ? recipe.accent : sun);  // cherries on the icing
            else
                site.pen.at(project(px, py, z - 0.04),
                            [&] { drawBush(site.pen, 0.42, leaf, unsigned(k + i), recipe.accent); });
        });
    }
    site.roundDoor(0.5, x, y, widest);
    if (site.isSplendid()) site.partyLights(circle(x, y, widest + 0.02), plotHeight + storeyHeight + 0.08);
    if (isTreeHouse) growCrown(site, x, y, z);
    if (isTreeHouse) return site.sign(x, y, z + 0.44, 0.86);
    site.landmark(x, y, z - 0.06, 0.26 + 0.06 * n + 0.04 * site.level);
}

void buildTerraces(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    Plan plan{0.3, 0.5, n - 0.35, n - 0.25, 0.06};
    const double step = (plan.depth() - 0.9) / std::max(1, recipe.storeys - 1);
    double z = plotHeight;
    for (int i = 0; i < site.storeys; ++i) {
        z = site.terrace(plan, site.block({.plan = plan,
                                           .z = z,
                                           .storeys = 1,
                                           .wall = i % 2 ? recipe.second : recipe.wall,
                                           .doorAt = i == 0 ? 1 : -1,
                                           .throwsShadow = i == 0}));
        if (i + 1 == site.storeys) break;
        // The roof of one home is the garden of the next.
        flat(site.pen, {plan.x0 + 0.06, plan.y0 + 0.06, plan.x1 - 0.06, plan.y0 + step - 0.02, 0.04}, z)
            .fill(site.isCheerful() ? mix(leaf, lime, 0.5) : mix(grass, sand, 0.5));
        plan.y0 += step;
    }
    if (site.isCheerful()) {
        double deck = plotHeight, front = 0.5;
        for (int i = 0; i + 1 < site.storeys; ++i, front += step) {
            deck += storeyHeight + 0.09;
            site.shrubs(0.45, n * 0.55, front + 0.14, deck, 0.42);
            site.parasol(n * 0.72 - 0.25 * i, front + step * 0.5, deck, i % 2 ? sun : recipe.accent);
        }
    }
    const double peak = site.roof(grown(plan, -0.04), z - 0.09, 0.42);
    site.chimney(plan.x1 - 0.55, plan.y1 - 0.4, z, peak + 0.2);
    if (site.isSplendid()) {
        site.partyLights(grown(plan, 0.05), z - 0.04);
        site.flag(plan.x0 + 0.2, plan.y0 + 0.2, z, 84);
    }
    site.shrubs(0.9 + 0.2 * n, n - 0.2, 0.24, plotHeight, 0.5);
}

void buildFunnel(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, wider = site.isSplendid() ? 0.21 : 0.27;
    Plan plan = grown({0.3, 0.45, n - 0.35, n - 0.2, 0.5}, -wider * recipe.storeys);
    double z = plotHeight;
    if (site.isSplendid()) layCarpet(site, plan);
    for (int i = 0; i < site.storeys; ++i) {
        // Each floor hangs over the one below, whose top lies in its shade.
        if (i > 0)
            loft(site.pen, grown(plan, 0.02 - wider), {{z - 0.24, 0}, {z, 0}}, fade(ink, 0.4), 9, Top::open);
        z = site.terrace(plan, site.block({.plan = plan,
                                           .z = z,
                                           .storeys = 1,
                                           .wall = i % 2 ? recipe.second : recipe.wall,
                                           .doorAt = i == 0 ? 1 : -1,
                                           .throwsShadow = i == 0}));
        if (site.isCheerful()) site.partyLights(grown(plan, 0.09), z - 0.03);
        plan = grown(plan, wider);
    }
    plan = grown(plan, -wider - 0.16);
    constexpr int tiles = 6;  // one dances on the roof
    flat(site.pen, plan, z).fill(mix(recipe.wall, ink, 0.3)).inside([&] {
        const double width = plan.width() / tiles, depth = plan.depth() / tiles;
        const Colour lights[] = {recipe.top, recipe.accent, recipe.second, sun};
        for (int i = 0; i < tiles * tiles; ++i) {
            const double x = plan.x0 + i % tiles * width, y = plan.y0 + i / tiles * depth;
            const Colour light = lights[unsigned(scatter(unsigned(i * 7 + 3)) * 4) % 4];
            flat(site.pen, {x + 0.03, y + 0.03, x + width - 0.03, y + depth - 0.03, 0.04}, z)
                .fill(site.isCheerful() ? light : mix(light, ink, 0.6));
        }
    });
    const Point middle = plan.centre();
    if (site.isSplendid()) {  // the ball turns on a stage of its own
        for (const Point corner : {Point{plan.x0 + 0.2, plan.y1 - 0.2}, Point{plan.x0 + 0.15, plan.y0 + 0.2},
                                   Point{plan.x1 - 0.15, plan.y1 - 0.25}})
            site.flag(corner.x, corner.y, z, 110);
        const Plan stage = circle(middle.x, middle.y, 1);
        castShadow(site.pen, stage, 0.16, 0.2, z);
        loft(site.pen, stage, {{z, 0}, {z + 0.3, 0}}, stripes(recipe.top, recipe.accent, 16), 12);
        z += 0.3;
        site.partyLights(stage, z);
    }
    site.landmark(middle.x, middle.y, z, 0.34 + 0.06 * n + 0.05 * site.level);
    if (!site.isSplendid()) return;
    for (const Point corner : {Point{0.5, 0.42}, Point{n - 0.42, n - 0.5}})
        site.pen.at(project(corner.x, corner.y, plotHeight), [&] { drawPalm(site.pen, 1.15); });
}

}  // namespace atelier
