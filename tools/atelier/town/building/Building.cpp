/*
 * Turns a recipe into a picture of one building at one level, and a family of levels into an
 * animated puppet. drawBuilding paints the plot, lets the builder of the recipe's form work on a
 * Masonry, and returns the moving parts that gathered there. Sheets paint those parts on top at
 * rest, while the puppet ignores the returned list and leaves motion to Movement. The middle of
 * the footprint is the origin throughout, so pictures of different levels lie exactly over each
 * other.
 */
#include "atelier/town/building/Building.h"

#include "atelier/town/building/forms.h"
#include "atelier/town/building/movement.h"
#include "atelier/town/landmarks/Landmark.h"

#include <map>

namespace atelier {
namespace {

void build(Masonry& site) {
    // Made once, at the first call. A form without an entry makes at() throw std::out_of_range, so
    // a new form needs its builder here.
    static const std::map<Form, void (*)(Masonry&)> builders = {{Form::house, buildHouse},
                                                                {Form::corner, buildCorner},
                                                                {Form::hall, buildHall},
                                                                {Form::tiers, buildTiers},
                                                                {Form::drum, buildDrum},
                                                                {Form::twins, buildTwins},
                                                                {Form::court, buildCourt},
                                                                {Form::temple, buildTemple},
                                                                {Form::cubes, buildCubes},
                                                                {Form::townhall, buildTownhall},
                                                                {Form::greenhouse, buildGreenhouse},
                                                                {Form::cake, buildCake},
                                                                {Form::terraces, buildTerraces},
                                                                {Form::funnel, buildFunnel},
                                                                {Form::shell, buildShell},
                                                                {Form::jukebox, buildJukebox},
                                                                {Form::crescent, buildCrescent},
                                                                {Form::baths, buildBaths},
                                                                {Form::chapel, buildChapel},
                                                                {Form::wings, buildWings},
                                                                {Form::gable, buildSteppedGable}};
    builders.at(site.recipe.form)(site);
}

// The ground a building stands on: a garden for homes, paving for all else.
void drawPlot(Masonry& site) {
    const double n = site.cells;
    const bool isHome = site.recipe.landmark.empty() && site.recipe.form != Form::court;
    const Plan inner{0.1, 0.1, n - 0.1, n - 0.1, 0.15};
    slab(site.pen, {0.03, 0.03, n - 0.03, n - 0.03, 0.2}, 0, plotHeight,
         site.isCheerful() ? sand : mix(sand, road, 0.3));

    const Colour lawn = site.isCheerful() ? mix(leaf, lime, 0.55) : mix(grass, sand, 0.45);
    const Colour paving = site.isCheerful() ? mix(cream, sand, 0.35) : mix(sand, road, 0.1);
    const Colour ground = isHome ? lawn : paving;
    flat(site.pen, inner, plotHeight)
        .fill(site.recipe.isShell ? mix(ground, drab, 0.75) : ground)
        .inside([&] {
            if (isHome) {  // stepping stones to the door
                for (int i = 0; i < 3; ++i) {
                    const double x = n * 0.5 - 0.1 + 0.05 * i, y = 0.1 + i * 0.2;
                    flat(site.pen, {x, y, x + 0.26, y + 0.14, 0.06}, plotHeight).fill(cream);
                }
            } else if (site.isSplendid()) {  // festive paving
                // Three tiles to a cell: 2 cells give a 6 by 6 board, of which the 18 with an odd
                // sum of column and row are painted. The column is i % tiles, the row the whole
                // part of i / tiles.
                const int tiles = 3 * int(n);
                for (int i = 0; i < tiles * tiles; ++i) {
                    const double x = i % tiles / 3.0, y = i / tiles / 3.0;
                    if ((i % tiles + i / tiles) % 2 == 0) continue;
                    flat(site.pen, {x, y, x + 1 / 3.0, y + 1 / 3.0, 0}, plotHeight, 1)
                        .fill(fade(peach, 0.45));
                }
            }
        });
}

}  // namespace

std::vector<MovingPart> drawBuilding(Pen& pen, const BuildingRecipe& recipe, int level) {
    std::vector<MovingPart> moving;
    const double n = recipe.cells;
    const Point middle = project(n / 2, n / 2), corner = project(0, 0) - middle;
    // Keeps the middle in place while the building shrinks: at size 0.8 the inset is 0.2 of
    // middle, and 0.8 of middle on top of it gives middle again. The plot is drawn outside this
    // scaling and keeps its full size.
    const Point inset = middle * (1 - recipe.size);
    pen.at(corner, [&] {
        castShadow(pen, {0.25, 0.3, n - 0.1, n - 0.1}, 0.25, 0.3);
        const auto draw = [&] {
            Masonry site(pen, recipe, level, moving);
            drawPlot(site);
            pen.at(inset.x, inset.y, recipe.size, 0, [&] {
                build(site);
                // Comes after build, because the tables keep clear of the door that build has set.
                if (recipe.hasTables) site.tables();
            });
        };
        // Nobody has painted an empty house for years, and its shadows are as dull as its walls.
        if (recipe.isShell)
            pen.outlined(2.4, [&] { pen.drained(0.72, draw); }, fade(mix(ink, drab, 0.35), 0.8));
        else
            pen.outlined(2.4, draw);
    });
    // The parts were noted in the builder's own coordinates, without the pen's shift and scale.
    // This repeats both, first the size, then the inset and corner; a change to the pen calls
    // above must be made here too.
    for (MovingPart& part : moving) {
        part.place = part.place * recipe.size + inset + corner;
        part.size *= recipe.size;
    }
    return moving;
}

void drawWholeBuilding(Pen& pen, const BuildingRecipe& recipe, int level) {
    // The parts come after the whole building, so they lie over it even where something should
    // stand in front.
    for (const MovingPart& part : drawBuilding(pen, recipe, level)) drawAtRest(pen, part, recipe);
}

Rect roomOf(int cells) {
    // Up is negative, so the box starts at -height and ends a little below the footprint's near
    // corner. Two cells reach 700 up from the middle.
    const double half = cells * cellWidth / 2 + 90, height = cells * 190 + 320;
    return {-half, -height, 2 * half, height + cells * cellHeight / 2 + 60};
}

Puppet buildingPuppet(const std::string& name, const BuildingRecipe& recipe) {
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "building", .attachment = "level_1"});
    const Movement movement(puppet, name, recipe);
    // A family of 2 levels uses looks 2 and 3 but names them level_1 and level_2, so the last
    // level is the richest in any family. Levels from 1 to 3 keep the look within range.
    for (int look = firstLook(recipe); look <= bestLevel; ++look) {
        const std::string level = "level_" + std::to_string(look - firstLook(recipe) + 1);
        // The lambda copies the recipe and the look, so it can still paint after this function has
        // returned.
        puppet.wear("building", level, {name + "/" + level, roomOf(recipe.cells), [=](Pen& pen) {
                                            drawBuilding(pen, recipe, look);
                                        }});
        Animation& animation = puppet.skeleton.animation(level + "_idle");
        // One key at time 0 shows this level's picture for the whole animation.
        animation.slots["building"].attachment = {{0, level}};
        movement.animate(animation, look);
    }
    return puppet;
}

}  // namespace atelier
