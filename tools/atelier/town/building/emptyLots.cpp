#include "atelier/town/building/emptyLots.h"

#include "atelier/bake/cycle.h"
#include "atelier/town/bits/Plants.h"
#include "atelier/town/building/Building.h"

#include <cmath>

namespace atelier {
namespace {

constexpr Colour plank = mix(wood, sand, 0.35);

void drawCone(Pen& pen, double x, double y) {
    slab(pen, {x - 0.09, y - 0.09, x + 0.09, y + 0.09, 0.03}, 0.02, 0.05, tangerine);
    loft(
        pen, circle(x, y, 0.07), {{0.05, 0}, {0.32, -0.055}},
        [](double, double up) { return up > 0.4 && up < 0.7 ? snow : tangerine; }, 6);
}

// Boards around two sides of the plot, with a gap for the lorry.
void drawFence(Pen& pen, double n) {
    const auto board = [&](Wall& wall, double from, double length, int seed) {
        for (int i = 0; i * 0.17 < length - 0.1; ++i) {
            const double height = 0.42 + 0.05 * scatter(seed + i);
            wall.rect(from + i * 0.17, 0, 0.15, height, i % 3 ? plank : lit(plank), 0.03);
        }
        wall.rect(from, 0.24, length - 0.1, 0.07, wood, 0.01);
    };
    {
        Wall back(pen, Side::right, 0.12, 0.25, 0.03);
        board(back, 0.1, n - 0.45, 3);
    }
    {
        Wall side(pen, Side::left, 0.12, n - 0.14, 0.03);
        board(side, 0.05, n - 0.25, 9);
    }
}

void drawPlanks(Pen& pen, double x, double y) {
    for (int i = 0; i < 4; ++i) {
        slab(pen, {x + i * 0.03, y, x + 0.62 - i * 0.03, y + 0.28, 0.01}, 0.03 + i * 0.07, 0.09 + i * 0.07,
             i % 2 ? plank : lit(plank));
    }
}

void drawBricks(Pen& pen, double x, double y) {
    for (int row = 0; row < 3; ++row) {
        for (int i = 0; i < 3 - row; ++i) {
            const double left = x + i * 0.2 + row * 0.1;
            slab(pen, {left, y, left + 0.18, y + 0.24, 0.01}, 0.03 + row * 0.1, 0.12 + row * 0.1, coral);
        }
    }
}

void drawCrane(Pen& pen, double x, double y, double height) {
    slab(pen, {x - 0.22, y - 0.22, x + 0.22, y + 0.22, 0.04}, 0.03, 0.16, road);
    const auto mast = [&](double bottom, double top) {
        slab(pen, {x - 0.08, y - 0.08, x + 0.08, y + 0.08, 0.01}, bottom, top, sun);
        for (const Side side : bothSides) {
            Wall wall(pen, side, side == Side::left ? x - 0.08 : x + 0.08, y - 0.08, bottom);
            for (double v = 0.04; v < top - bottom - 0.16; v += 0.2) {
                wall.pen().lines({{0.02, v}, {0.14, v + 0.17}}).stroke(outlineOf(sun), 0.022);
            }
        }
    };
    mast(0.16, height);
    const Point top = project(x, y, height), tip = project(x, y - 1.05, height + 0.02),
                tail = project(x, y + 0.5, height + 0.02);
    pen.lines({tail, {top.x, top.y - 34}, tip}).stroke(ink, 2);
    pen.lines({tail, tip}).stroke(outlineOf(sun), 11).stroke(sun, 7);
    pen.rect(tail.x - 11, tail.y - 6, 22, 20, 3).fill(road);
    slab(pen, {x - 0.14, y - 0.14, x + 0.14, y + 0.14, 0.03}, height - 0.08, height + 0.2, tangerine);
}

// Where the builders have their tea.
void drawHut(Pen& pen, double x, double y) {
    const Plan plan{x, y, x + 0.8, y + 0.6, 0.03};
    castShadow(pen, plan, 0.14, 0.2, 0.03);
    slab(pen, plan, 0.03, 0.58, sky);
    {
        Wall wall(pen, Side::left, x, y, 0.03);
        drawWindow(wall, WindowShape::sash, {0.46, 0.2, 0.22, 0.2}, {}, 3);
        drawDoor(wall, {0.12, 0.22, 0.42, blue, snow});
    }
    slab(pen, grown(plan, 0.05), 0.58, 0.65, snow);
}

void drawSite(Pen& pen, int cells) {
    const double n = cells;
    pen.at(project(0, 0) - project(n / 2, n / 2), [&] {
        pen.outlined(2.2, [&] {
            slab(pen, {0.05, 0.05, n - 0.05, n - 0.05, 0.18}, 0, 0.03, mix(sand, wood, 0.18));
            flat(pen, {0.35, 0.35, n - 0.4, n - 0.4, 0.3}, 0.03).fill(mix(sand, wood, 0.32));
            drawFence(pen, n);
            drawCrane(pen, 0.55, n - 0.6, 1.1 + 0.25 * n);
            drawPlanks(pen, 0.4, 0.62);
            if (cells > 2) drawBricks(pen, n * 0.5, n - 0.8);
            if (cells > 3) {
                drawHut(pen, 0.45, 1.5);
                drawPlanks(pen, 1.3, 0.5);
            }
            // The first row of the walls is already there.
            const Plan walls{n * 0.48, n * 0.26, n - 0.45, n * 0.74, 0.02};
            slab(pen, walls, 0.03, 0.2, coral);
            flat(pen, grown(walls, -0.1), 0.2).fill(mix(wood, ink, 0.25));
            for (const Point cone : {Point{0.3, 0.25}, Point{n * 0.5, 0.22}, Point{n - 0.3, 0.28}})
                drawCone(pen, cone.x, cone.y);
        });
    });
}

void drawMeadow(Pen& pen) {
    for (unsigned i = 0; i < 26; ++i) {
        const Point at = project(scatter(i * 3) * 1.7 - 0.85, scatter(i * 5 + 2) * 1.7 - 0.85);
        if (i % 3) {
            for (const double side : {-1.0, 0.0, 1.0})
                pen.lines({{at.x + side * 3, at.y}, {at.x + side * 7, at.y - 12}});
            pen.stroke(fade(leaf, 0.75), 2.8);
        } else {
            pen.disc(at.x, at.y, 4.5).fill(i % 2 ? snow : pink);
            pen.disc(at.x, at.y, 1.8).fill(sun);
        }
    }
}

}  // namespace

Puppet constructionSite() {
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "plot", .attachment = "2x2"});
    const auto look = [&](const std::string& key, const std::string& animation, Rect room,
                          std::function<void(Pen&)> draw) {
        puppet.wear("plot", key, {"town/plot_" + key, room, std::move(draw)});
        puppet.skeleton.animation(animation).slots["plot"].attachment = {{0, key}, {4, key}};
    };
    for (const int cells : {2, 3, 4}) {
        const std::string key = std::to_string(cells) + "x" + std::to_string(cells);
        look(key, key + "_idle", roomOf(cells), [=](Pen& pen) { drawSite(pen, cells); });
    }
    look("grass", "empty", roomOf(2), drawMeadow);
    return puppet;
}

namespace {

// Homes and venues share their bodies, which fill a large part of a page: low ones have a hip roof and a
// wing, high ones are plain blocks.
BuildingRecipe shellRecipe(int cells, int storeys) {
    const bool isLow = storeys < 3;
    BuildingRecipe recipe{.cells = cells, .storeys = storeys};
    recipe.form = isLow ? Form::house : Form::hall;
    recipe.roof = isLow ? RoofShape::hip : RoofShape::flat;
    recipe.windows = isLow ? WindowShape::sash : WindowShape::arched;
    recipe.wall = isLow ? pink : sky;
    recipe.second = cream;
    recipe.top = isLow ? grape : teal;
    recipe.accent = teal;
    return emptied(recipe);
}

// What lies about in the front yard makes three looks of one house.
void drawLitter(Pen& pen, int look) {
    constexpr Colour rust = mix(wood, drab, 0.5);
    pen.outlined(1.8, [&] {
        if (look == 1) {  // a bare tree
            pen.curve({0, 0}, {-4, -30}, {5, -50}, {0, -86}).stroke(rust, 9);
            for (const auto& [y, x] : {std::pair{-48.0, -30.0}, std::pair{-62.0, 27.0},
                                       std::pair{-78.0, -20.0}, std::pair{-82.0, 16.0}}) {
                pen.curve({0, y}, {x * 0.4, y - 8}, {x * 0.8, y - 14}, {x, y - 34}).stroke(rust, 4.5);
            }
        } else if (look == 2) {  // crates and a barrel
            pen.rect(-34, -28, 30, 28, 2).solid(rust, 0, 3);
            pen.lines({{-31, -25}, {-7, -3}}).stroke(outlineOf(rust), 3);
            pen.rect(4, -36, 26, 38, 8).solid(mix(road, drab, 0.4), 0, 3);
            pen.rect(4, -26, 26, 4).rect(4, -12, 26, 4).fill(outlineOf(drab));
        } else {  // a crooked board that nobody reads
            pen.at(0, 0, 1, -6, [&] {
                pen.rect(-22, -40, 5, 42).rect(17, -40, 5, 42).fill(rust);
                pen.rect(-34, -70, 68, 36, 4).solid(mix(cream, drab, 0.5), 0, 3);
                pen.rect(-25, -61, 50, 4, 2).rect(-25, -52, 36, 4, 2).rect(-25, -43, 44, 3, 1).fill(drab);
            });
        }
    });
}

// A venue is known by the sign of its last owner.
void drawOldSign(Pen& pen, int look) {
    constexpr Colour rust = mix(wood, drab, 0.6), board = mix(cherry, drab, 0.72);
    pen.outlined(1.8, [&] {
        pen.rect(-4, -78, 8, 80, 3).fill(rust);
        if (look == 1) {
            pen.at(0, -92, 1, 8, [&] {
                pen.disc(0, 0, 31).solid(board, 0, 4);
                pen.star(0, 1, 19, 9, 5, 3).fill(mix(cream, drab, 0.5));
            });
        } else if (look == 2) {
            pen.at(0, -88, 1, -9, [&] {
                pen.poly({{-40, -20}, {22, -20}, {44, 0}, {22, 20}, {-40, 20}}, 4).solid(board, 0, 4);
                for (int i = 0; i < 4; ++i)
                    pen.disc(-28 + i * 15, 0, 5).fill(i == 2 ? ink : mix(cream, drab, 0.5));
            });
        } else {
            pen.rect(-36, -118, 72, 46, 5).solid(board, 0, 4);
            pen.rect(-28, -110, 56, 30, 3).fill(mix(ink, drab, 0.45));
            pen.lines({{-20, -104}, {-2, -92}, {-8, -86}, {16, -82}}).stroke(drab, 2.5);
        }
    });
}

}  // namespace

Puppet greyShell(ShellUse use, int cells) {
    const std::string kind = use == ShellUse::home ? "home" : "venue",
                      size = std::to_string(cells) + "x" + std::to_string(cells);
    const Point yard = project(cells - 0.45, 0.32) - project(cells / 2.0, cells / 2.0);
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "building", .attachment = "building"})
        .add(Bone{.name = "yard", .x = yard.x, .y = -yard.y})
        .add(Slot{.name = "yard", .bone = "yard", .attachment = "yard"});
    for (const int storeys : {2, 3}) {
        for (int look = 1; look <= 3; ++look) {
            const std::string storeysName = std::to_string(storeys) + "_storeys",
                              skin = storeysName + "_" + std::to_string(look);
            puppet.wear("building", "building",
                        {"town/grey_" + size + "_" + storeysName, roomOf(cells),
                         [=](Pen& pen) { drawBuilding(pen, shellRecipe(cells, storeys), 1); }},
                        {0, 0}, skin);
            puppet.wear(
                "yard", "yard",
                {(use == ShellUse::home ? "town/litter_" : "town/old_sign_") + std::to_string(look),
                 {-60, -150, 120, 170},
                 [=](Pen& pen) { use == ShellUse::home ? drawLitter(pen, look) : drawOldSign(pen, look); }},
                {0, 0}, skin);
        }
    }
    puppet.skeleton.animation("idle").bones["yard"].rotate = {{0, 0}, {4, 0}};
    return puppet;
}

}  // namespace atelier
