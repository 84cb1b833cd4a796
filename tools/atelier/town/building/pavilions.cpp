#include "atelier/town/bits/Plants.h"
#include "atelier/town/building/forms.h"

#include <cmath>

namespace atelier {
namespace {

// A round home under a spotted cap, like a mushroom.
void buildMushroom(Masonry& site, double x, double y, double radius, double top, double capHeight) {
    site.tower({.x = x,
                .y = y,
                .radius = radius,
                .z = plotHeight,
                .top = top,
                .wall = site.recipe.wall,
                .roof = site.recipe.roof,
                .roofHeight = capHeight});
    if (site.recipe.isShell) return;
    struct Spot {
        double turn, up, size;
    };
    for (const Spot& spot : {Spot{0.1, 0.2, 1}, Spot{0.42, 0.32, 1.2}, Spot{0.78, 0.18, 1},
                             Spot{0.66, 0.55, 0.8}, Spot{0.2, 0.58, 0.8}}) {
        const double angle = (spot.turn - 1) * pi / 2,
                     reach = radius + 0.1 - (radius + 0.1) * std::pow(spot.up, 0.8);
        const Point at = project(x + reach * std::cos(angle), y + reach * std::sin(angle),
                                 top + 0.1 + capHeight * spot.up);
        site.pen.oval(at.x, at.y, 16 * radius * spot.size, 12 * radius * spot.size).fill(snow);
    }
}

// Golden points around a flat roof, the far ones first.
void buildCrown(Masonry& site, double centre, double radius, double z) {
    constexpr int points = 12;
    const double height = site.isCheerful() ? 0.62 : 0.3;
    for (int i = 0; i < points; ++i) {
        const int step = (i + 1) / 2 * (i % 2 ? 1 : -1);  // from the back to both sides
        const double angle = pi * 0.75 + step * 2 * pi / points;
        const double x = centre + radius * std::cos(angle), y = centre + radius * std::sin(angle);
        loft(site.pen, circle(x, y, 0.2), {{z, 0}, {z + height, -0.17}}, site.isCheerful() ? sun : site.trim,
             6);
        ball(site.pen, x, y, z + height - 0.04, 0.08, site.isCheerful() ? cherry : site.trim);
    }
}

// Rows of young vegetables.
void layBeds(Masonry& site, Plan bed) {
    slab(site.pen, bed, plotHeight, plotHeight + 0.07, mix(wood, sand, 0.3));
    flat(site.pen, grown(bed, -0.05), plotHeight + 0.07).fill(mix(wood, ink, 0.35));
    for (double y = bed.y1 - 0.15; y > bed.y0 + 0.05; y -= 0.22) {
        for (double x = bed.x0 + 0.14; x < bed.x1 - 0.05; x += 0.26) {
            const Point at = project(x, y, plotHeight + 0.07);
            site.pen.disc(at.x, at.y - 6, 8).fill(mix(leaf, lime, 0.35));
            site.pen.disc(at.x - 3, at.y - 9, 4).fill(lime);
        }
    }
}

// A round house of glass with leaves behind its panes; gives back the height of its tip.
double buildGlassDome(Masonry& site, double x, double y, double radius, double z, double wall) {
    const Colour pane = mix(glass, mint, 0.3), roof = mix(site.recipe.top, mint, 0.65);
    const int bars = radius > 0.5 ? 20 : 12;
    const auto panes = [=](double around, double up) {
        const double share = around * bars - std::floor(around * bars);
        if (share < 0.14) return site.trim;
        const double growth = 0.3 + 0.35 * scatter(unsigned(around * bars));
        return up < growth ? mix(leaf, pane, 0.35) : up < growth + 0.14 ? mix(lime, pane, 0.35) : pane;
    };
    loft(site.pen, circle(x, y, radius), rings(10, [=](double t) { return Ring{z + wall * t, 0}; }), panes,
         30);
    slab(site.pen, circle(x, y, radius + 0.05), z + wall, z + wall + 0.07, site.trim);
    const double dome = radius * 1.05, foot = z + wall + 0.07;
    loft(
        site.pen, circle(x, y, radius),
        rings(16,
              [=](double t) {
                  return Ring{foot + dome * std::sin(t * pi / 2), radius * (std::cos(t * pi / 2) - 1)};
              }),
        [=](double around, double) {
            const double share = around * bars - std::floor(around * bars);
            return share < 0.14             ? site.trim
                   : int(around * bars) % 2 ? mix(roof, glass, 0.35)
                                            : mix(roof, glass, 0.7);
        },
        30);
    drawFinial(site.pen, x, y, foot + dome, 0.07, sun);
    return foot + dome;
}

// An open scallop as high as a house, standing behind whoever lives in it. It looks at us, like a painting.
void buildScallop(Masonry& site, Point hinge, double size) {
    const Colour colour = site.recipe.top;
    constexpr int ribs = 9;
    constexpr double from = 1.04 * pi, reach = 0.92 * pi;
    const auto edge = [&](double rib, double radius, double lobe) {
        const double angle = from + reach * rib / ribs,
                     bulge = 1 + lobe * std::sin((rib - std::floor(rib)) * pi);
        return hinge + Point{radius * bulge * std::cos(angle), radius * bulge * 0.94 * std::sin(angle) - 8};
    };
    const auto fan = [&](double radius, double lobe, Point by) -> Pen& {
        Points outline{hinge + by};
        for (int i = 0; i <= ribs * 10; ++i)
            outline.push_back(edge(std::min(i / 10.0, ribs - 0.001), radius, lobe) + by);
        return site.pen.poly(outline);
    };
    const Colour deep = mix(dark(colour), outlineOf(colour), 0.35);
    for (int i = 10; i > 0; --i) fan(size, 0.08, {i * 1.3, i * -0.6}).fill(deep);
    fan(size, 0.08, {0, 0}).fill(lit(colour));
    fan(size * 0.93, 0.07, {0, 0}).fill(mix(pink, colour, 0.1));
    for (int i = 0; i < ribs; ++i) {
        const Colour rib = mix(pink, snow, i % 2 ? 0.6 : 0.82);
        site.pen
            .poly({hinge, edge(i + 0.08, size * 0.9, 0), edge(i + 0.5, size * 0.95, 0),
                   edge(i + 0.92, size * 0.9, 0)})
            .fill(i < ribs / 2 ? rib : mix(rib, dark(rib), 0.35));
    }
    fan(size * 0.45, 0.05, {0, 0}).fill(fade(magenta, 0.16));
}

// A striped awning all around a round house.
void buildRoundAwning(Masonry& site, double x, double y, double radius, double z) {
    const double reach = 0.3;
    loft(site.pen, circle(x, y, radius + reach), {{z - 0.06, 0}, {z, 0}, {z + 0.26, -reach}},
         stripes(site.recipe.accent, snow, 18), 12, Top::open);
}

}  // namespace

void buildDrum(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, centre = n / 2 + 0.08;
    const bool isHome = recipe.landmark.empty(), isFlat = recipe.roof == RoofShape::flat;
    const double arcade = n > 2 && site.isCheerful() ? 0.36 : 0;  // a lower ring around it
    const double radius = n > 2                         ? n / 2 - (site.isCheerful() ? 0.78 : 0.6)
                          : isHome || site.isCheerful() ? 0.62
                                                        : 0.5;
    if (arcade > 0) {
        site.tower({.x = centre,
                    .y = centre,
                    .radius = radius + arcade,
                    .z = plotHeight,
                    .top = plotHeight + storeyHeight,
                    .wall = recipe.second,
                    .roof = RoofShape::flat});
        if (site.isSplendid()) {
            site.partyLights(circle(centre, centre, radius + arcade + 0.01),
                             plotHeight + storeyHeight + 0.05);
        }
    }
    double top = plotHeight + site.storeys * storeyHeight;
    if (isHome) {
        const double cap = 0.55 + radius * 0.6;
        buildMushroom(site, centre, centre, radius, top, cap);
        site.chimney(centre + radius * 0.3, centre + 0.1, top + cap * 0.35, top + cap * 0.85);
        if (site.isSplendid()) buildMushroom(site, 0.5, 0.62, 0.27, plotHeight + 0.78, 0.4);
    } else {
        const bool isOpen = site.isSplendid() && !isFlat;  // the dome has opened like a shell
        site.tower({.x = centre,
                    .y = centre,
                    .radius = radius,
                    .z = arcade > 0 ? plotHeight + storeyHeight + 0.05 : plotHeight,
                    .top = top,
                    .wall = recipe.wall,
                    .roof = isOpen ? RoofShape::flat : recipe.roof,
                    .roofHeight = radius * 0.8});
        if (isOpen) {
            buildScallop(site, project(centre - radius * 0.4, centre + radius * 0.4, top + 0.2),
                         radius * 172);
            slab(site.pen, circle(centre, centre, radius + 0.06), top + 0.08, top + 0.24, site.trim);
            flat(site.pen, circle(centre, centre, radius - 0.1), top + 0.24).fill(mix(sky, teal, 0.25));
            flat(site.pen, circle(centre + 0.05, centre - 0.05, radius - 0.22), top + 0.24).fill(sky);
            site.partyLights(circle(centre, centre, radius + 0.08), top + 0.18);
        }
    }

    site.roundDoor(0.5, centre, centre, radius + arcade);
    const bool isSmallShop = isFlat && n <= 2 && site.isCheerful();
    if (isSmallShop) buildRoundAwning(site, centre, centre, radius, plotHeight + storeyHeight * 0.8);
    if (isHome) return site.shrubs(0.5, n * 0.6, 0.3, plotHeight, 0.5);
    if (isFlat) {
        if (site.isSplendid()) {  // one more storey under the landmark
            site.partyLights(circle(centre, centre, radius + 0.02), top + 0.05);
            site.tower({.x = centre,
                        .y = centre,
                        .radius = radius * 0.74,
                        .z = top + 0.12,
                        .top = top + 0.12 + storeyHeight * 0.9,
                        .wall = recipe.second,
                        .roof = RoofShape::flat});
            top += 0.12 + storeyHeight * 0.9;
        }
        if (n > 2) buildCrown(site, centre, radius * (site.isSplendid() ? 0.74 : 1), top + 0.12);
        return site.landmark(centre, centre, top + 0.15,
                             radius * (0.36 + 0.04 * site.level) * (isSmallShop ? 1.45 : 1));
    }
    site.shrubs(0.3, n * 0.3, 0.3, plotHeight, 0.5);
    if (site.isCheerful()) site.shrubs(n * 0.75, n - 0.2, 0.4, plotHeight, 0.5);
    if (site.isSplendid()) return site.landmark(centre, centre - 0.1, top + 0.2, 0.84);
    site.landmark(centre, centre, top + radius * 0.72, 0.3 + 0.06 * site.level + 0.04 * n);
}

void buildTemple(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, steps = 0.3, height = storeyHeight * 1.9;
    const Plan base{0.3, 0.45, n - 0.35, n - 0.25, 0.1};
    for (int i = 0; i < 3; ++i) {
        slab(site.pen, grown(base, -0.1 * i), plotHeight + steps / 3 * i, plotHeight + steps / 3 * (i + 1),
             recipe.second);
    }
    const double floor = plotHeight + steps;
    const Plan porch = grown(base, -0.38), room = grown(base, -0.75);
    site.block(
        {.plan = room, .z = floor, .storeys = 2, .wall = mix(recipe.wall, recipe.top, 0.25), .doorAt = 1});

    const int columns = int(n) + 2;
    const auto column = [&](double x, double y) {
        loft(site.pen, circle(x, y, 0.12),
             {{floor, 0.05}, {floor + 0.1, 0}, {floor + height - 0.1, -0.02}, {floor + height, 0.05}},
             stripes(recipe.wall, mix(recipe.wall, dark(recipe.wall), 0.3), 24), 9);
    };
    for (int i = columns - 1; i > 0; --i) column(porch.x1, porch.y0 + porch.depth() * i / (columns - 1));
    for (int i = 0; i < columns; ++i) column(porch.x0 + porch.width() * i / (columns - 1), porch.y0);

    const double eaves = site.terrace(grown(porch, 0.16), floor + height);
    if (site.isSplendid()) site.partyLights(grown(porch, 0.2), eaves - 0.05);
    const Point middle = porch.centre();
    const double radius = porch.width() * (site.isSplendid() ? 0.33 : 0.36);
    // Little domes stand around the great one, those behind it first.
    const auto lantern = [&](double x, double y) {
        site.tower({.x = x,
                    .y = y,
                    .radius = 0.33,
                    .z = eaves,
                    .top = eaves + 0.8,
                    .wall = recipe.wall,
                    .roof = recipe.roof,
                    .roofHeight = 0.42,
                    .hasFlag = false});
    };
    if (site.isSplendid()) lantern(porch.x0 + 0.15, porch.y1 - 0.15);
    double drum = eaves;
    if (site.isSplendid()) {
        site.tower({.x = middle.x,
                    .y = middle.y,
                    .radius = radius + 0.12,
                    .z = eaves,
                    .top = eaves + storeyHeight,
                    .wall = mix(recipe.wall, recipe.top, 0.25),
                    .roof = RoofShape::flat});
        site.partyLights(circle(middle.x, middle.y, radius + 0.14), eaves + storeyHeight + 0.06);
        drum += storeyHeight + 0.08;
    }
    site.tower({.x = middle.x,
                .y = middle.y,
                .radius = radius,
                .z = drum,
                .top = drum + (site.isCheerful() ? 0.5 : 0.12),
                .wall = recipe.wall,
                .roof = recipe.roof,
                .roofHeight = radius * (site.isSplendid() ? 1.1 : 0.85)});
    if (site.isSplendid()) {
        lantern(porch.x0 + 0.15, porch.y0 + 0.15);
        lantern(porch.x1 - 0.15, porch.y1 - 0.15);
        lantern(porch.x1 - 0.15, porch.y0 + 0.15);
    } else if (site.isCheerful()) {
        for (const Point corner :
             {Point{porch.x0, porch.y1}, Point{porch.x0, porch.y0}, Point{porch.x1, porch.y0}}) {
            site.pen.at(project(corner.x, corner.y, eaves),
                        [&] { drawBush(site.pen, 0.5, leaf, 3, recipe.accent); });
        }
    }
    for (const Point foot : {Point{0.42, 0.25}, Point{n - 0.25, n - 0.42}}) {
        if (site.isSplendid()) site.flag(foot.x, foot.y, plotHeight, 90);
    }
    site.landmark(n - 0.62, 0.6, plotHeight + steps * 0.4, 0.3 + 0.06 * site.level);
}

void buildCourt(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    const double height = storeyHeight * (site.isSplendid() ? 1.9 : site.isCheerful() ? 1.5 : 1.1);
    const Colour paints[] = {recipe.wall, recipe.second, recipe.top, recipe.accent};

    // A mural: big plain shapes that read from afar.
    const auto mural = [&](Wall& wall, double length, unsigned seed) {
        const int shapes = site.isCheerful() ? int(length * 2.2) : 2;
        wall.pen().rect(0.06, 0.06, length - 0.12, height - 0.16, 0.05).inside([&] {
            for (int i = 0; i < shapes; ++i) {
                const double u = length * (i + 0.5) / shapes, v = height * (0.25 + 0.5 * scatter(seed + i));
                const Colour paint = paints[(i + seed) % 4];
                if (i % 3 == 0) wall.oval(u, v, 0.36, 0.4, paint);
                if (i % 3 == 1) wall.pen().star(u, v, 0.36, 0.17, 5, 0.04).fill(wall.tone(sun));
                if (i % 3 == 2) wall.rect(u - 0.24, 0, 0.48, v + 0.3, paint, 0.2);
                if (i % 3 == 0) wall.oval(u, v, 0.17, 0.19, snow);
            }
        });
    };
    const auto screen = [&](Plan plan, Side side, Colour colour, unsigned seed) {
        castShadow(site.pen, plan, 0.3, 0.24, plotHeight);
        slab(site.pen, plan, plotHeight, plotHeight + height, colour);
        slab(site.pen, grown(plan, 0.03), plotHeight + height, plotHeight + height + 0.08, site.trim);
        Wall wall(site.pen, side, side == Side::left ? plan.x0 : plan.x1, plan.y0, plotHeight);
        mural(wall, side == Side::left ? plan.width() : plan.depth(), seed);
    };
    screen({0.35, n - 0.5, n - 0.4, n - 0.3, 0.02}, Side::left, mix(recipe.wall, snow, 0.55), 1);
    if (site.isSplendid())
        site.partyLights({0.35, n - 0.5, n - 0.4, n - 0.3, 0.02}, plotHeight + height + 0.05);
    screen({0.3, 0.9, 0.5, n - 0.6, 0.02}, Side::right, mix(recipe.second, snow, 0.55), 2);

    for (int i = 0; i < 3; ++i) {  // rings on the floor of the square
        flat(site.pen, circle(n * 0.55, n * 0.48, n * (0.3 - 0.08 * i)), plotHeight)
            .fill(mix(paints[i], snow, 0.35));
    }
    if (site.isCheerful()) {
        screen({n * 0.5, n * 0.62, n - 0.5, n * 0.62 + 0.14, 0.02}, Side::left, mix(recipe.top, snow, 0.5),
               3);
        site.pen.at(project(n - 0.4, n * 0.6, plotHeight), [&] { drawTree(site.pen, 0.75, pink, 4); });
        site.parasol(0.9, 0.55, plotHeight, recipe.accent);
    }
    site.landmark(n * 0.55, n * 0.42, plotHeight, 0.3 + 0.06 * n + 0.04 * site.level);
}

void buildCubes(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, size = n * 0.5;
    const auto cube = [&](double x, double y, double z, double width, Colour colour, int doorAt,
                          int storeys) {
        const Plan plan{x, y, x + width, y + width, 0.06};
        const double top =
            site.block({.plan = plan, .z = z, .storeys = storeys, .wall = colour, .doorAt = doorAt});
        return drawRoof(site.pen, plan, top, {RoofShape::flat, 0, colour, colour, site.trim});
    };
    cube(0.35, n - 0.3 - size, plotHeight, size, recipe.second, -1, std::max(1, site.storeys - 1));
    const double low =
        cube(n * 0.42, n * 0.42, plotHeight, size, recipe.wall, -1, std::max(1, site.storeys - 1));
    const double front = cube(n * 0.22, 0.55, plotHeight, size * 0.9, recipe.top, 1, 1);
    if (site.isCheerful()) {
        const double peak = cube(n * 0.36, n * 0.5, low + 0.1, size * 0.78, recipe.accent, -1, 1);
        site.landmark(n * 0.36 + size * 0.39, n * 0.5 + size * 0.39, peak, 0.3 + 0.05 * n);
    }
    if (site.isSplendid()) {
        site.partyLights({n * 0.22, 0.55, n * 0.22 + size * 0.9, 0.55 + size * 0.9, 0.06}, front + 0.05);
        site.parasol(n * 0.22 + size * 0.45, 0.55 + size * 0.4, front, recipe.accent);
    }
    site.shrubs(n * 0.72, n - 0.2, 0.4, plotHeight, 0.5);
}

void buildGreenhouse(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, height = storeyHeight * (site.isCheerful() ? 1.1 : 0.85);
    const Plan plan = site.isCheerful() ? Plan{0.3, 0.75, n - 0.35, n - 0.25, 0.05}
                                        : Plan{0.3, 1.25, n - 0.95, n - 0.25, 0.05};
    const double sill = plotHeight + 0.22;
    if (!site.isCheerful()) layBeds(site, {n - 0.8, 0.9, n - 0.25, n - 0.3, 0.05});
    castShadow(site.pen, plan, 0.2, 0.2, plotHeight);
    slab(site.pen, plan, plotHeight, sill, recipe.wall);

    const Colour pane = mix(glass, mint, 0.3);
    const auto bars = [&](Wall& wall, double length) {
        wall.rect(0, 0, length, height, pane);
        const int panes = int(length / 0.42);
        for (int i = 0; i < panes; ++i) {  // leaves press against the glass
            const double u = length * (i + 0.5) / panes;
            wall.oval(u, 0.12, 0.22, 0.22 + 0.14 * scatter(i + 3), mix(leaf, pane, 0.25));
            wall.oval(u - 0.04, 0.16, 0.11, 0.13, mix(lime, pane, 0.2));
            if (i % 2) wall.oval(u + 0.05, 0.26, 0.05, 0.055, recipe.accent);
            wall.pen()
                .poly({{u - 0.12, height}, {u, height}, {u - 0.06, 0.3}, {u - 0.18, 0.3}})
                .fill(fade(snow, 0.4));
        }
        for (int i = 0; i <= panes; ++i) wall.rect(length * i / panes - 0.02, 0, 0.04, height, site.trim);
        wall.rect(0, height - 0.05, length, 0.07, site.trim);
        wall.rect(0, height * 0.55, length, 0.03, site.trim);
    };
    {
        Wall wall(site.pen, Side::left, plan.x0, plan.y0, sill);
        bars(wall, plan.width());
    }
    {
        Wall wall(site.pen, Side::right, plan.x1, plan.y0, sill);
        bars(wall, plan.depth());
    }
    const double peak = 0.3 + 0.12 * n;
    drawGable(site.pen, {.plan = plan,
                         .z = sill + height,
                         .height = peak,
                         .colour = mix(recipe.top, mint, 0.65),
                         .wall = pane,
                         .overhang = 0.06,
                         .isVaulted = recipe.roof == RoofShape::vault,
                         .runsAlongX = true});
    {
        Wall wall(site.pen, Side::left, plan.x0 + plan.width() * 0.5, plan.y0 - 0.02, plotHeight);
        drawDoor(wall, {-0.17, 0.34, 0.66, recipe.accent, site.trim, site.isCheerful()});
    }
    if (site.isCheerful()) {  // crates of vegetables in front
        const Colour goods[] = {tangerine, cherry, lime};
        for (int i = 0; i < 3; ++i) {
            const double x = 0.35 + i * 0.36;
            if (std::abs(x + 0.14 - plan.centre().x) < 0.3) continue;
            slab(site.pen, {x, 0.4, x + 0.3, 0.62, 0.02}, plotHeight, plotHeight + 0.14, wood);
            for (int k = 0; k < 4; ++k)
                ball(site.pen, x + 0.07 + k % 2 * 0.15, 0.56 - k / 2 * 0.1, plotHeight + 0.1, 0.07, goods[i]);
        }
    }
    site.shrubs(n * 0.65, n - 0.2, 0.35, plotHeight, 0.45);
    double top = sill + height + peak - 0.12;
    if (site.isSplendid()) {  // a palm house, where everything grows too well
        site.partyLights(grown(plan, 0.04), sill + height);
        top = buildGlassDome(site, plan.centre().x, plan.centre().y, 0.74, top - 0.5, 1.15) - 0.1;
        for (const Point corner :
             {Point{plan.x0 + 0.1, plan.y0 + 0.06}, Point{plan.x1 - 0.06, plan.y1 - 0.1}})
            buildGlassDome(site, corner.x, corner.y, 0.38, plotHeight, 1.25);
        return site.sign(plan.centre().x, plan.centre().y, top, 0.58);
    }
    site.landmark(plan.centre().x, plan.centre().y - 0.1, top, 0.22 + 0.05 * n + 0.04 * site.level);
}

void buildTownhall(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells, middle = n / 2;
    const Plan hall{0.6, 1.5, n - 0.5, n - 0.35, 0.12};
    site.roof(hall, site.block({.plan = hall, .z = plotHeight, .storeys = site.storeys, .wall = recipe.wall}),
              0.62);

    // Two wings reach to the street, the way a host opens his arms, and the clock tower stands between them.
    const auto wing = [&](double x) {
        const Plan plan{x, 1.1, x + 0.85, 2.5, 0.12};
        const double top =
            site.block({.plan = plan, .z = plotHeight, .storeys = site.storeys, .wall = recipe.second});
        const double peak = site.roof(RoofShape::hip, plan, top, 0.55, recipe.second);
        if (!site.isSplendid())
            return drawFinial(site.pen, plan.centre().x, plan.centre().y, peak, 0.07, sun);
        site.tower({.x = plan.centre().x,
                    .y = plan.centre().y,
                    .radius = 0.31,
                    .z = peak - 0.3,
                    .top = peak + 0.6,
                    .wall = mix(recipe.wall, snow, 0.4),
                    .roof = RoofShape::cone,
                    .roofHeight = 0.85});
    };
    wing(0.28);

    const Plan tower{middle - 0.52, 0.95, middle + 0.52, 1.99, 0.1};
    const double eaves = site.block({.plan = tower,
                                     .z = plotHeight,
                                     .storeys = site.storeys + 1,
                                     .wall = mix(recipe.wall, snow, 0.4),
                                     .doorAt = 0});
    const double clockTop = eaves + 0.72;
    loft(site.pen, tower, {{eaves, 0}, {clockTop, 0}}, recipe.top);
    for (const Side side : bothSides) {
        const bool isLeft = side == Side::left;
        Wall wall(site.pen, side, isLeft ? middle : tower.x1, isLeft ? tower.y0 : tower.centre().y,
                  eaves + 0.34);
        wall.oval(0, 0, 0.31, 0.31, sun);
        wall.oval(0, 0, 0.25, 0.25, snow);
        site.pen.lines({{0, 0.16}, {0, 0}, {0.11, -0.05}}).stroke(ink, 0.04);
    }
    const double roofTop = site.terrace(tower, clockTop);
    if (site.isSplendid()) site.partyLights(grown(tower, 0.05), clockTop + 0.04);

    for (int i = 0; i < 3; ++i) {
        const double inwards = 0.06 * i;
        slab(site.pen,
             {tower.x0 + inwards, tower.y0 - 0.36 + 2 * inwards, tower.x1 - inwards, tower.y0, 0.04},
             plotHeight + 0.05 * i, plotHeight + 0.05 * (i + 1), snow);
    }
    flat(site.pen, {middle - 0.2, 0.1, middle + 0.2, 0.58, 0.02}, plotHeight).fill(cherry);
    wing(n - 1.13);
    for (const double side : {-1.0, 1.0}) site.flag(middle + side * 0.75, 0.3, plotHeight, 100);
    site.shrubs(0.35, middle - 0.95, 0.55, plotHeight, 0.5);
    site.shrubs(middle + 1.0, n - 0.3, 0.55, plotHeight, 0.5);
    site.landmark(tower.centre().x, tower.centre().y, roofTop, 0.54);
}

}  // namespace atelier
