#include "atelier/town/building/forms.h"

namespace atelier {
namespace {

// Holes in a run-down roof, nailed over with a plank.
void drawHoles(Masonry& site, Plan plan, double eaves, double height) {
    for (const double share : {0.28, 0.5, 0.76}) {
        const double low = 0.12 + scatter(unsigned(share * 100)) * 0.4;
        const auto at = [&](double along, double up) {
            return project(plan.x0 + plan.width() * share + along, plan.y0 + 0.8 * up,
                           eaves + 0.1 + height * up);
        };
        site.pen
            .poly({at(-0.13, low), at(0.1, low - 0.03), at(0.16, low + 0.13), at(0.02, low + 0.2),
                   at(-0.1, low + 0.14)})
            .fill(fade(ink, 0.8));
        site.pen.poly({at(-0.2, low + 0.02), at(0.2, low + 0.08), at(0.2, low + 0.15), at(-0.2, low + 0.09)})
            .fill(mix(wood, drab, 0.5));
    }
}

void buildDormer(Masonry& site, double x, double y, double z) {
    const Plan plan{x - 0.17, y, x + 0.17, y + 0.5, 0};
    loft(site.pen, plan, {{z, 0}, {z + 0.3, 0}}, site.recipe.wall, 1);
    {
        Wall wall(site.pen, Side::left, x, y, z);
        drawWindow(wall, WindowShape::sash, {-0.09, 0.07, 0.18, 0.22}, {.isLitUp = site.isSplendid()}, 2);
    }
    drawGable(site.pen, {.plan = plan,
                         .z = z + 0.3,
                         .height = 0.16,
                         .colour = site.recipe.top,
                         .wall = site.recipe.wall,
                         .overhang = 0.06,
                         .runsAlongX = false});
}

void drawWashingLine(Masonry& site, Point from, Point to) {
    const auto at = [&](double t) { return from + (to - from) * t + Point{0, 26 * 4 * t * (1 - t)}; };
    Points line;
    for (int i = 0; i <= 16; ++i) line.push_back(at(i / 16.0));
    site.pen.lines(line).stroke(fade(ink, 0.7), 1.8);
    const int count = 7;
    for (int i = 0; i < count; ++i) {
        const Point left = at((i + 0.62) / (count + 0.6)), right = at((i + 1.22) / (count + 0.6));
        const double length = i % 3 == 1 ? 34 : 24;
        const Colour cloth = confetti[(i * 3 + 1) % std::size(confetti)];
        site.pen.poly({left, right, {right.x - 1, right.y + length}, {left.x + 1, left.y + length}}, 3)
            .gradient(left, {left.x, left.y + length}, lit(cloth), cloth);
    }
}

}  // namespace

void buildHouse(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    const bool isLarge = n > 2, hasGable = recipe.roof == RoofShape::gable;
    const double left = isLarge ? n - 1.6 - 0.35 * (n - 2) : 0.42;
    const Plan main{left, 0.55, n - 0.3, n - 0.3, hasGable ? 0.03 : 0.16};

    if (isLarge) {  // a lower wing behind
        const Plan wing{0.35, 1.15, main.x0 + 0.1, n - 0.5, 0.03};
        const double top = site.block(
            {.plan = wing, .z = plotHeight, .storeys = std::max(1, site.storeys - 1), .wall = recipe.second});
        site.roof(hasGable ? RoofShape::gable : RoofShape::hip, wing, top, 0.5, recipe.second);
    }
    const double eaves = site.block({.plan = main,
                                     .z = plotHeight,
                                     .storeys = site.storeys,
                                     .wall = recipe.wall,
                                     .doorAt = isLarge || site.isCheerful() ? 1 : 0});
    const double height = 0.5 + 0.1 * n, peak = site.roof(main, eaves, height);
    if (recipe.isShell) drawHoles(site, main, eaves, height);
    site.chimney(main.x1 - 0.5, main.y1 - 0.42, eaves + 0.3, peak + 0.12);

    if (site.isCheerful() && isLarge && !hasGable) {
        for (const double share : {0.3, 0.72}) {
            buildDormer(site, main.x0 + main.width() * share, main.y0 + 0.08, eaves + 0.12);
        }
    }
    if (site.isCheerful()) {  // a round bay on the left, grown into a turret at the best level
        site.tower({.x = main.x0 + 0.02,
                    .y = main.y0 + 0.06,
                    .radius = 0.2 + 0.05 * n,
                    .z = plotHeight,
                    .top = eaves + (site.isSplendid() ? 0.3 : -0.3),
                    .wall = recipe.second,
                    .roof = RoofShape::cone,
                    .roofHeight = site.isSplendid() ? 0.85 : 0.5});
    }
    site.shrubs(0.9 + 0.2 * n, n - 0.2, 0.22, plotHeight, 0.55);
}

void buildTwins(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, width = n * 0.34;
    // One tower at the left corner and one at the right, so that neither hides the other.
    const Plan right{n - 0.35 - width, n - 0.35 - width, n - 0.35, n - 0.35, 0.35};
    const Plan left{0.35, 0.45, 0.35 + width, 0.45 + width, 0.35};
    const Plan link{n * 0.3, n * 0.3, n - 0.5, n - 0.5, 0.15};
    const auto tower = [&](Plan plan, Colour wall) {
        const double top =
            site.block({.plan = plan, .z = plotHeight, .storeys = site.storeys, .wall = wall, .doorAt = 1});
        if (site.isSplendid()) site.partyLights(grown(plan, 0.04), top);
        const double peak = site.roof(recipe.roof, plan, top, 0.95, wall);
        if (!recipe.isShell) drawFinial(site.pen, plan.centre().x, plan.centre().y, peak, 0.07, sun);
        if (site.isSplendid()) site.flag(plan.centre().x, plan.centre().y, peak + 0.08, 38);
        return top;
    };

    const double deck = site.terrace(
        link,
        site.block(
            {.plan = link, .z = plotHeight, .storeys = site.isCheerful() ? 2 : 1, .wall = recipe.wall}));
    if (site.isSplendid()) {  // their big sister, with a hall of her own on the roof
        const Point middle = link.centre() + Point{-0.42, 0.42};
        const double eaves = deck + 1.5 * storeyHeight;
        site.tower({.x = middle.x,
                    .y = middle.y,
                    .radius = 0.72,
                    .z = deck,
                    .top = eaves,
                    .wall = mix(recipe.wall, recipe.top, 0.35),
                    .roof = recipe.roof,
                    .roofHeight = 0.95});
        site.partyLights(circle(middle.x, middle.y, 0.74), eaves);
    }
    const double rightTop = tower(right, recipe.second);
    if (site.isSplendid()) {
        site.pool({link.x0 + 0.75, link.y0 + 0.2, link.x1 - 0.15, link.y0 + 0.85, 0.2}, deck);
    } else if (site.isCheerful()) {
        site.shrubs(link.x0 + 0.5, link.x1 - 0.2, link.y0 + 0.12, deck, 0.42);
        site.parasol(link.x1 - 0.45, link.y0 + 0.55, deck, recipe.accent);
    }
    if (site.isSplendid()) site.partyLights(grown(link, 0.05), deck - 0.05);
    const double leftTop = tower(left, recipe.second);
    if (site.isCheerful()) {
        const double height = std::min(leftTop, rightTop) - 0.45;
        drawWashingLine(site, project(left.x1, left.y0 + width * 0.4, height),
                        project(right.x0 + width * 0.4, right.y0, height));
    }
    site.shrubs(n * 0.55, n - 0.3, 0.45, plotHeight, 0.6);
}

}  // namespace atelier
