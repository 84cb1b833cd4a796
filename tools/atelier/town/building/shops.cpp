#include "atelier/town/building/forms.h"

namespace atelier {
namespace {

// What people forget on a roof: the way up, a water tank and an aerial that catches nothing.
void buildRoofClutter(Masonry& site, Plan roof, double z) {
    const Colour wall = mix(site.recipe.wall, snow, 0.12), metal = mix(site.recipe.top, wood, 0.35);
    const double size = 0.2 + 0.1 * site.cells, left = roof.x0 + roof.width() * 0.22,
                 back = roof.y1 - roof.depth() * 0.3 - size;
    const Plan hut{left, back, left + size, back + size, 0.02};
    castShadow(site.pen, hut, 0.15, 0.2, z);
    slab(site.pen, hut, z, z + 0.42, wall);
    slab(site.pen, grown(hut, 0.04), z + 0.42, z + 0.48, mix(wall, ink, 0.2));
    {
        Wall door(site.pen, Side::left, hut.x0, hut.y0, z);
        door.rect(size * 0.3, 0, size * 0.4, 0.32, mix(ink, drab, 0.4), 0.02);
    }
    const Point tank{roof.x0 + roof.width() * 0.68, roof.y0 + roof.depth() * 0.42};
    const double radius = 0.1 + 0.05 * site.cells;
    castShadow(site.pen, circle(tank.x, tank.y, radius), 0.15, 0.2, z);
    loft(site.pen, circle(tank.x, tank.y, radius * 0.7), {{z, 0}, {z + 0.2, 0}}, mix(wood, drab, 0.6));
    loft(site.pen, circle(tank.x, tank.y, radius), {{z + 0.2, 0}, {z + 0.62, 0}, {z + 0.8, -radius * 0.95}},
         metal, 9);
    const Point aerial = project(roof.x0 + roof.width() * 0.3, roof.y0 + roof.depth() * 0.25, z);
    site.pen.lines({aerial, {aerial.x + 3, aerial.y - 46}}).stroke(ink, 2.6);
    for (int i = 0; i < 3; ++i) {
        site.pen
            .lines({{aerial.x - 11.0 + 2 * i, aerial.y - 42.0 + 9 * i},
                    {aerial.x + 16.0 - 2 * i, aerial.y - 47.0 + 9 * i}})
            .stroke(ink, 2.2);
    }
}

// Its stripes climb around it for ever.
void buildBarbersPole(Masonry& site, double x, double y) {
    const double height = storeyHeight * (site.storeys + (site.isSplendid()   ? 1.7
                                                          : site.isCheerful() ? 0.9
                                                                              : 0.1));
    const double top = plotHeight + height, radius = 0.2;
    castShadow(site.pen, circle(x, y, radius), 0.14, 0.2, plotHeight);
    loft(site.pen, circle(x, y, radius + 0.06), {{plotHeight, 0}, {plotHeight + 0.14, -0.03}}, site.trim, 9);
    constexpr int fine = 24;
    loft(
        site.pen, circle(x, y, radius),
        rings(80, [&](double t) { return Ring{plotHeight + 0.14 + (height - 0.14) * t, 0}; }),
        [=](double around, double up) {
            const int stripe = int(around * 4 + up * height * 1.9) % 4;
            return stripe % 2 ? snow : stripe ? blue : cherry;
        },
        fine);
    loft(site.pen, circle(x, y, radius + 0.06), {{top, -0.02}, {top + 0.12, 0}}, site.trim, 9);
    ball(site.pen, x, y, top + 0.1, 0.19, site.isCheerful() ? sun : site.trim);
}

}  // namespace

void buildCorner(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    const Plan shop{0.25, 0.5, n - 0.35, n - 0.2, 0.2}, house{0.5, 1.35, n - 1.1, n - 0.3, 0.2};
    const double deck = site.terrace(shop, site.block({.plan = shop,
                                                       .z = plotHeight,
                                                       .storeys = 1,
                                                       .wall = recipe.second,
                                                       .doorAt = 1,
                                                       .isShopFloor = recipe.isShop}));
    if (site.isSplendid()) site.partyLights(grown(shop, 0.05), deck - 0.06);
    const double eaves =
        site.block({.plan = house, .z = deck, .storeys = std::max(1, site.storeys - 1), .wall = recipe.wall});
    const double peak = site.roof(house, eaves, 0.7);
    site.landmark(house.centre().x, house.centre().y, peak, 0.4 + 0.08 * site.level);

    const double radius = 0.34 + 0.06 * n, towerTop = deck + storeyHeight * (site.isSplendid() ? 2 : 1);
    const auto tower = [&](double x, double y, double width, double z, double top) {
        site.tower({.x = x,
                    .y = y,
                    .radius = width,
                    .z = z,
                    .top = top,
                    .wall = recipe.second,
                    .roof = RoofShape::dome,
                    .roofHeight = width * 0.97});
    };
    if (site.isSplendid()) {
        tower(shop.x1 - 0.3, shop.y1 - 0.35, radius * 0.7, deck, towerTop - storeyHeight * 0.6);
        tower(shop.x0 + 0.35, shop.y0 + 0.4, radius * 0.7, plotHeight, towerTop - storeyHeight * 0.6);
        if (n > 3) site.pool({0.95, 0.72, 2.1, 1.2, 0.2}, deck);
    }
    if (site.isCheerful()) {
        site.parasol(n - 0.75, n - 1.75, deck, recipe.accent);
        site.shrubs(site.isSplendid() ? 0.95 : 0.45, n - 1.6, 0.62, deck, 0.4);
        tower(shop.x1 - 0.42, shop.y0 + 0.42, radius, plotHeight, towerTop);
    }
    if (recipe.isShop)
        site.shopFront(shop, site.isCheerful() ? 0.62 : 0);
    else
        site.shrubs(0.6, n - 0.9, 0.22, plotHeight, 0.55);
}

void buildHall(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    Plan plan{0.28, recipe.hasTables ? 0.9 : 0.55, n - 0.35, n - 0.25, 0.2};
    double top = site.block({.plan = plan,
                             .z = plotHeight,
                             .storeys = site.storeys,
                             .wall = recipe.wall,
                             .doorAt = int(n) / 2,
                             .isShopFloor = recipe.isShop});
    if (recipe.isShop) site.shopFront(plan, recipe.hasPole ? 0.32 : 0);
    if (site.isSplendid()) {  // a light storey on top
        top = site.terrace(plan, top);
        site.partyLights(grown(plan, 0.05), top - 0.04);
        plan = grown(plan, -0.06 * n);
        top = site.block({.plan = plan, .z = top, .storeys = 1, .wall = recipe.second});
    }
    const bool staysPlain =
        site.level == 1 && recipe.roof != RoofShape::vault && recipe.roof != RoofShape::sheds;
    const double peak =
        site.roof(staysPlain ? RoofShape::flat : recipe.roof, plan, top, 0.2 + 0.14 * n, recipe.wall);
    if (recipe.isShell) return buildRoofClutter(site, plan, peak);
    if (recipe.hasPole) buildBarbersPole(site, n - 0.42, 0.5);
    const bool isFlat = recipe.roof == RoofShape::flat || recipe.roof == RoofShape::mansard;
    // On a barrel it stands a little towards the street and sinks in, or it would float.
    site.landmark(plan.centre().x, plan.centre().y - (isFlat ? 0 : 0.3), isFlat ? peak : peak - 0.2,
                  0.11 + 0.11 * n + 0.04 * site.level);
}

void buildTiers(Masonry& site) {
    const BuildingRecipe& recipe = site.recipe;
    const double n = site.cells;
    const Plan ground{0.28, 0.55, n - 0.35, n - 0.25, 0.35};
    Plan plan = ground;
    double z = plotHeight;
    for (int i = 0; i < site.storeys; ++i) {
        z = site.terrace(plan, site.block({.plan = plan,
                                           .z = z,
                                           .storeys = 1,
                                           .wall = i % 2 ? recipe.second : recipe.wall,
                                           .doorAt = i == 0 ? 1 : -1,
                                           .isShopFloor = i == 0 && recipe.isShop}));
        if (i + 1 == site.storeys) break;
        if (site.isCheerful()) site.shrubs(plan.x0 + 0.2, plan.x1 - 0.1, plan.y0 + 0.08, z, 0.36);
        const double width = plan.width(), depth = plan.depth();
        plan = {plan.x0 + width * 0.07, plan.y0 + depth * 0.2, plan.x1 - width * 0.17, plan.y1 - depth * 0.05,
                0.3};
    }
    if (site.isSplendid()) {
        site.partyLights(grown(plan, 0.05), z - 0.04);
        const double deck = plotHeight + storeyHeight + 0.09;
        for (const Point corner :
             {Point{ground.x0 + 0.22, ground.y0 + 0.22}, Point{ground.x1 - 0.22, ground.y1 - 0.3}}) {
            site.flag(corner.x, corner.y, deck, 70);
        }
    }
    const double peak = site.roof(grown(plan, -0.15), z - 0.09, site.isCheerful() ? 0.75 : 1.25);
    if (recipe.isShop) site.shopFront(ground, 0.2);
    site.landmark(plan.centre().x, plan.centre().y, peak - 0.05, 0.24 + 0.05 * n + 0.05 * site.level);
}

}  // namespace atelier
