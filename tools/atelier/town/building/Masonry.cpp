/*
 * Paints the pieces that building forms are put together from: storeys with their openings,
 * towers, roofs, shop fronts and garden things. Pieces that can carry others return the height of
 * their top, which the caller passes on as the next z. Painting a door also stores its place in
 * _door, and shopFront and tables read it, so they have to come after the wall with the door.
 * Things that move are added to _moving instead of being painted, in coordinates that drawBuilding
 * later scales and shifts.
 */
#include "atelier/town/building/Masonry.h"

#include "atelier/town/bits/Plants.h"

#include <cmath>

namespace atelier {
namespace {

// The first match wins: a shell is dull at any level, and neon counts only above level 1. A level
// other than 1 or 2 gets the golden trim.
Colour trimOf(const BuildingRecipe& recipe, int level) {
    if (recipe.isShell) return mix(drab, snow, 0.35);
    if (recipe.hasNeon && level > 1) return level == 2 ? pink : mix(sky, snow, 0.35);
    if (level == 1) return mix(cream, sand, 0.4);
    return level == 2 ? snow : mix(sun, snow, 0.25);
}

constexpr double modest = 0.75;  // of a landmark's size is what a new house can afford

// A narrow ledge around a wall, with its shade below.
void drawBand(Pen& pen, Plan plan, double bottom, double top, Colour colour) {
    loft(pen, grown(plan, 0.03), {{bottom, 0}, {top, 0}}, colour, 6, Top::open);
    loft(pen, plan, {{bottom - 0.035, 0}, {bottom, 0}}, mix(dark(colour), grape, 0.3), 6, Top::open);
}

// A shop's door stands near the left end of its front, so that one wide pane fits beside it.
double shopDoorAt(double edge, double length) { return std::max(edge + 0.22, length * 0.3); }

// Walls darken to the foot, where the light of the sky doesn't reach.
Coat wallCoat(Colour wall) {
    // Up runs from 0 at the foot to 1 at the top. The foot is 38 percent dark, the top 25 percent
    // lit, and the square makes the shade fade quickly above the ground.
    return [=](double, double up) {
        return mix(mix(wall, dark(wall), 0.38 * (1 - up) * (1 - up)), lit(wall), 0.25 * up);
    };
}

}  // namespace

// A new house at level 1 has one storey less than its recipe, but at least one. A shell keeps them
// all.
Masonry::Masonry(Pen& pen, const BuildingRecipe& recipe, int level, std::vector<MovingPart>& moving)
    : pen(pen),
      recipe(recipe),
      level(level),
      cells(recipe.cells),
      storeys(std::max(1, recipe.storeys - (level == 1 && !recipe.isShell ? 1 : 0))),
      trim(trimOf(recipe, level)),
      _moving(moving) {}

double Masonry::block(const Block& block) {
    const double height = block.storeys * storeyHeight;
    if (block.throwsShadow) castShadow(pen, block.plan, 0.16, 0.2, block.z);
    // The walls don't taper; the ten rings are there to give the coat steps to shade.
    loft(pen, block.plan, rings(10, [&](double t) { return Ring{block.z + height * t, 0}; }),
         wallCoat(block.wall), 16);
    drawBand(pen, block.plan, block.z, block.z + 0.09, mix(snow, block.wall, 0.4));
    for (int storey = 0; storey < block.storeys; ++storey) {
        const double floor = block.z + storey * storeyHeight;
        if (storey > 0) drawBand(pen, block.plan, floor - 0.015, floor + 0.035, trim);
        for (const Side side : bothSides) windowsOf(block, storey, side);
    }
    return block.z + height;
}

// Divides one side of one storey into equal bays and puts a window or the door in each. The edge
// keeps openings away from rounded corners.
void Masonry::windowsOf(const Block& block, int storey, Side side) {
    const Plan& plan = block.plan;
    const bool isLeft = side == Side::left, isShopWindow = block.isShopFloor && storey == 0;
    const double length = isLeft ? plan.width() : plan.depth(), edge = std::max(0.08, plan.radius * 0.7);
    const double room = length - 2 * edge;
    // A bay is added once the remainder reaches 0.6 of one. Length 1.8 with edge 0.08 leaves room
    // 1.64, so 2.65 + 0.4 gives 3 bays of 0.55. Room has to exceed 0.2, or no width is left for
    // the window.
    const int count = std::max(1, int(room / 0.62 + 0.4));
    const double pitch = room / count, width = std::min(0.32, pitch - 0.2);
    const bool hasDoor = isLeft && storey == 0 && block.doorAt >= 0;
    if (hasDoor) {
        // A doorAt beyond the last bay moves to the last one, and a negative one means no door.
        // The loop below must clamp in the same way, or the stored place and the painted door
        // would differ.
        const double middle = isShopWindow ? shopDoorAt(edge, length)
                                           : edge + pitch * (std::min(block.doorAt, count - 1) + 0.5);
        _door = Point{plan.x0 + middle, plan.y0};
    }

    Wall wall(pen, side, isLeft ? plan.x0 : plan.x1, plan.y0, block.z + storey * storeyHeight);
    if (isShopWindow) return shopWindows(wall, edge, length, hasDoor);
    for (int i = 0; i < count; ++i) {
        const double middle = edge + pitch * (i + 0.5);
        if (hasDoor && i == std::min(block.doorAt, count - 1)) {
            drawDoor(wall, {middle - 0.16, 0.32, 0.6, recipe.accent, trim, isCheerful()});
            continue;
        }
        // Shutters need wide bays: room 1.4 makes 2 bays of 0.7 and gets them, while bays of 0.55
        // don't.
        const WindowDress dress{.accent = recipe.accent,
                                .hasFlowers = isCheerful() && storey > 0,
                                .hasShutters = isCheerful() && recipe.form == Form::house && pitch > 0.62,
                                .isLitUp = isSplendid(),
                                .isBoarded = recipe.isShell};
        drawWindow(wall, recipe.windows, {middle - width / 2, 0.24, width, 0.42}, dress,
                   i * 7 + storey * 3 + (isLeft ? 2 : 3));
    }
    if (recipe.isShell) drawDecay(wall, length, storeyHeight, storey * 5 + (isLeft ? 0 : 1));
}

// Wide panes share what the door leaves free.
void Masonry::shopWindows(Wall& wall, double edge, double length, bool hasDoor) {
    const auto fill = [&](double from, double to) {
        const double room = to - from;
        // A remainder too narrow for a pane stays plain wall. On a front of 1.8 with its door at
        // 0.54, the left part is 0.22 wide and stays empty, and the right part of 0.94 takes one
        // pane.
        if (room < 0.3) return;
        const int count = std::max(1, int(room / 0.8 + 0.4));
        const double pitch = room / count;
        for (int i = 0; i < count; ++i) {
            drawWindow(wall, WindowShape::shop, {from + pitch * i + 0.07, 0.16, pitch - 0.14, 0.44},
                       {.accent = recipe.accent, .isLitUp = isSplendid()}, unsigned(i * 7 + from * 5));
        }
    };
    if (!hasDoor) return fill(edge, length - edge);
    const double door = shopDoorAt(edge, length), gap = 0.24;
    fill(edge, door - gap);
    drawDoor(wall, {door - 0.17, 0.34, 0.64, recipe.accent, trim, isCheerful()});
    fill(door + gap, length - edge);
}

// Turn 0 faces the front at low y, 1 the right side at high x, and 0.5 the corner between them.
// The place is stored in _door just as windowsOf does it.
void Masonry::roundDoor(double turn, double x, double y, double radius) {
    const double angle = (turn - 1) * pi / 2;
    _door = Point{x + radius * std::cos(angle), y + radius * std::sin(angle)};
    Wall wall(pen, turn, _door->x, _door->y, plotHeight);
    drawDoor(wall, {-0.17, 0.34, 0.62, recipe.accent, trim, isCheerful()});
}

void Masonry::tower(const Tower& tower) {
    const Plan plan = circle(tower.x, tower.y, tower.radius);
    const Colour wall = tower.wall;
    loft(
        pen, plan, rings(8, [&](double t) { return Ring{tower.z + (tower.top - tower.z) * t, 0}; }),
        [=](double, double up) { return mix(wall, dark(wall), 0.35 * (1 - up)); }, 9);

    const bool isWide = tower.radius > 0.6;
    const double width = isWide ? 0.26 : 0.2;
    // A row is added only while its sill lies more than 0.35 below the top. The first sill is at
    // 0.24 above the foot, under the 0.3 that a band needs, so the lowest row gets none.
    for (double sill = tower.z + 0.24; sill + 0.45 < tower.top + 0.1; sill += storeyHeight) {
        if (sill > tower.z + 0.3) drawBand(pen, plan, sill - 0.25, sill - 0.2, trim);
        for (const double turn : isWide ? std::vector{0.08, 0.5, 0.92} : std::vector{0.16, 0.84}) {
            const double angle = (turn - 1) * pi / 2;
            Wall side(pen, turn, tower.x + tower.radius * std::cos(angle),
                      tower.y + tower.radius * std::sin(angle), sill);
            drawWindow(side, WindowShape::arched, {-width / 2, 0, width, 0.42},
                       {.accent = recipe.accent, .isLitUp = isSplendid(), .isBoarded = recipe.isShell},
                       unsigned(sill * 10) + unsigned(turn * 4));
        }
    }
    const double peak = roof(tower.roof, plan, tower.top, tower.roofHeight, wall);
    // A flat roof has no tip to put a ball or a flag on.
    if (tower.roof == RoofShape::flat) return;
    drawFinial(pen, tower.x, tower.y, peak, 0.06, recipe.isShell ? drab : sun);
    if (isSplendid() && tower.hasFlag) flag(tower.x, tower.y, peak + 0.08, 38);
}

// The place is given in cells, but the height in screen units. Pole and knob are painted here;
// only the cloth is reported, 12 below the top.
void Masonry::flag(double x, double y, double z, double height) {
    const Point foot = project(x, y, z);
    pen.rect(foot.x - 1.6, foot.y - height, 3.2, height, 1).fill(snow);
    pen.disc(foot.x, foot.y - height, 4).fill(sun);
    _moving.push_back({MovingPart::Kind::flag, {foot.x, foot.y - height + 12}, 1, recipe.accent});
}

double Masonry::roof(RoofShape shape, Plan plan, double z, double height, Colour wall) {
    return drawRoof(pen, plan, z, {shape, height, recipe.top, wall, trim});
}

double Masonry::terrace(Plan plan, double z) {
    slab(pen, grown(plan, 0.08), z, z + 0.09, trim);
    flat(pen, grown(plan, -0.02), z + 0.09)
        .fill(recipe.isShell ? mix(drab, sand, 0.3) : mix(peach, sand, 0.5));
    return z + 0.09;
}

void Masonry::shopFront(Plan plan, double cut) {
    const double z = plotHeight + storeyHeight * 0.92;
    if (!isCheerful()) {
        Wall wall(pen, Side::left, plan.x0, plan.y0, z);
        wall.oval(plan.width() / 2, 0.1, 0.236, 0.27, snow);
        wall.oval(plan.width() / 2, 0.1, 0.2, 0.23, recipe.accent);
        pen.star(plan.width() / 2, 0.1, 0.13, 0.06, 5, 0.03).fill(wall.tone(snow));
        return;
    }
    // The cut is taken off both awnings at the corner where the two fronts meet, to leave that
    // corner free.
    drawAwning(pen, Side::right, plan.x1, plan.y0 + 0.1 + cut, z, plan.depth() - 0.2 - cut, recipe.accent,
               snow, 0.24);
    const auto awning = [&](double from, double to) {
        if (to - from > 0.25) drawAwning(pen, Side::left, from, plan.y0, z, to - from, recipe.accent, snow);
    };
    // The front awning leaves 0.27 free on either side of the door, and a piece of 0.25 or less is
    // dropped. Without a stored door it runs through in one piece.
    const double left = plan.x0 + 0.1, right = plan.x1 - 0.1 - cut, gap = 0.27;
    if (!_door) return awning(left, right);
    awning(left, _door->x - gap);
    awning(_door->x + gap, right);
}

void Masonry::tables() {
    constexpr double y = 0.42, reach = 0.64;  // of parasol and door together, across the screen
    for (int i = 0; i < recipe.cells; ++i) {
        const double x = 0.5 + i * 0.82;
        // x + y measures the place across the screen. With a door at (0.74, 0.2) the first table
        // is only 0.02 away and is left out; the second, at 1.32, is 0.8 away and stays.
        if (_door && std::abs(x + y - _door->x - _door->y) < reach) continue;
        parasol(x, y, plotHeight, i % 2 ? recipe.top : sun);
    }
}

void Masonry::landmark(double x, double y, double z, double size) {
    if (recipe.landmark.empty()) return;
    // Has to match the size that sign reports, or the shadow wouldn't fit its landmark: size 1
    // becomes 0.75 for a modest house, with a shadow of radius 0.6.
    const double shade = (isCheerful() ? 1 : modest) * size;
    castShadow(pen, circle(x, y, shade * 0.8), shade * 0.3, 0.22, z);
    sign(x, y, z, size);
}

// Reports the landmark without a shadow, for places where none should fall.
void Masonry::sign(double x, double y, double z, double size) {
    if (recipe.landmark.empty()) return;
    _moving.push_back({MovingPart::Kind::landmark, project(x, y, z), isCheerful() ? size : modest * size});
}

void Masonry::shrubs(double fromX, double toX, double y, double z, double size) {
    if (recipe.isShell) return;
    // Steps shorter than a bush make the row overlap. Size 0.5 from 0.2 to 1 plants three, at 0.2,
    // 0.51 and 0.82. The size must be above 0 or the loop never ends, and x must not be negative,
    // as it becomes an unsigned seed.
    for (double x = fromX; x < toX; x += size * 0.62) {
        pen.at(project(x, y, z), [&] { drawBush(pen, size, leaf, unsigned(x * 13), recipe.accent); });
    }
}

void Masonry::partyLights(Plan plan, double z) {
    const auto edge = edgeOf(plan, 0.05, plan.radius > 0.5 ? 12 : 3);
    unsigned bulb = 0;
    // Only the second half of the outline gets lights; the remainder leads the last point back to
    // the first.
    for (size_t k = edge.size() / 2; k < edge.size(); ++k) {
        const EdgePoint& next = edge[(k + 1) % edge.size()];
        const Point from = project(edge[k].x, edge[k].y, z), way = project(next.x, next.y, z) - from;
        // About one bulb to 16 screen units: a stretch of 50 gets 3. The end point is left to the
        // next stretch, so no corner gets two.
        const int count = std::max(1, int(std::hypot(way.x, way.y) / 16));
        for (int i = 0; i < count; ++i, ++bulb) {
            const Point at = from + way * (double(i) / count) + Point{0, 3};
            const Colour colour = confetti[bulb % std::size(confetti)];
            pen.disc(at.x, at.y, 4.6).fill(colour);
            pen.disc(at.x - 1.2, at.y - 1.4, 1.8).fill(fade(snow, 0.9));
            // Bulbs are counted across all stretches, so the colours run on around corners and one
            // bulb in seven glows, starting with the fourth.
            if (bulb % 7 == 3) _moving.push_back({MovingPart::Kind::glow, at, 1, colour});
        }
    }
}

void Masonry::pool(Plan plan, double z) {
    slab(pen, plan, z, z + 0.06, snow);
    flat(pen, grown(plan, -0.07), z + 0.06).fill(mix(sky, teal, 0.25));
    // The lighter water leaves a darker rim of 0.03 at the low sides and 0.07 to 0.08 at the high
    // ones, which gives the pool depth.
    flat(pen, grown({plan.x0, plan.y0, plan.x1 - 0.04, plan.y1 - 0.05, plan.radius}, -0.1), z + 0.06)
        .fill(sky);
    for (const double share : {0.35, 0.6}) {
        const double x = plan.x0 + share * 0.6, y = plan.y0 + plan.depth() * share;
        flat(pen, {x, y, x + 0.26, y + 0.035, 0.017}, z + 0.06).fill(fade(snow, 0.8));
    }
    const Point glint = project(plan.x0 + plan.width() * 0.6, plan.y0 + plan.depth() * 0.4, z + 0.06);
    _moving.push_back({MovingPart::Kind::glow, glint, 1.1, snow});
}

void Masonry::parasol(double x, double y, double z, Colour cloth) {
    // Seats, table, pole and cloth follow from low to high, so that the cloth covers the top of
    // the pole. Its rings shrink by the full radius of 0.34 and close in a tip.
    for (const double side : {0.24, -0.24}) {
        loft(pen, circle(x + side, y - 0.08, 0.08), {{z, -0.03}, {z + 0.1, -0.03}, {z + 0.15, 0}},
             mix(cloth, wood, 0.3));
    }
    loft(pen, circle(x, y, 0.15), {{z + 0.24, 0}, {z + 0.28, 0}}, snow);
    pen.at(project(x, y, z), [&] { pen.rect(-1.5, -74, 3, 74, 1).fill(snow); });
    loft(pen, circle(x, y, 0.34),
         rings(8, [&](double t) { return Ring{z + 0.64 + 0.2 * t, -0.34 * std::pow(t, 0.8)}; }),
         stripes(cloth, snow, 10), 9);
}

// x and y name a corner, not the middle. The smoke starts over the middle, 0.04 above the cap, and
// a shell has none.
void Masonry::chimney(double x, double y, double z, double top) {
    slab(pen, {x, y, x + 0.18, y + 0.18, 0.02}, z, top, recipe.isShell ? recipe.accent : coral);
    slab(pen, {x - 0.03, y - 0.03, x + 0.21, y + 0.21, 0.02}, top, top + 0.06, recipe.isShell ? drab : snow);
    if (!recipe.isShell)
        _moving.push_back({MovingPart::Kind::smoke, project(x + 0.09, y + 0.09, top + 0.1), 1, snow});
}

}  // namespace atelier
