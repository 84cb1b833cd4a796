/*
 * Builds a pedestal that carries a different giant thing in each skin. The pedestal is one picture
 * worn without a skin, while each recipe looks up a landmark by name and draws it at half size in
 * its own two colours. It stands on a bone at the pedestal's top, which rocks it by a degree or
 * so.
 */
#include "atelier/town/decor/monuments.h"

#include "atelier/bake/cycle.h"
#include "atelier/draw/Solid.h"
#include "atelier/town/landmarks/Landmark.h"

namespace atelier {
namespace {

constexpr Rect room{-170, -330, 340, 420};
// The uppermost slab and the monument's bone both use the height, so they move together when it
// changes.
constexpr double pedestalTop = 0.78, landmarkSize = 0.5;

void drawPedestal(Pen& pen) {
    castShadow(pen, {-0.34, -0.34, 0.34, 0.34, 0.1}, 0.16, 0.3);
    pen.outlined(2, [&] {
        const Plan block{-0.26, -0.26, 0.26, 0.26, 0.05};
        slab(pen, grown(block, 0.12), 0, 0.09, sand);
        slab(pen, grown(block, 0.05), 0.09, 0.17, cream);
        slab(pen, block, 0.17, pedestalTop - 0.08, cream);
        // Painted after the block it decorates and before the cap, as the slabs are stacked from
        // the ground up.
        Wall(pen, Side::left, block.x0, block.y0).rect(0.1, 0.24, 0.32, 0.2, sun, 0.03);
        slab(pen, grown(block, 0.06), pedestalTop - 0.08, pedestalTop, sun);
    });
}

}  // namespace

Puppet monuments(const std::vector<MonumentRecipe>& recipes) {
    const Point top = project(0, 0, pedestalTop);
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "pedestal", .attachment = "pedestal"})
        .add(Bone{.name = "monument", .x = top.x, .y = -top.y})
        .add(Slot{.name = "monument", .bone = "monument", .attachment = "monument"});
    puppet.wear("pedestal", "pedestal", {"town/pedestal", room, drawPedestal});
    for (size_t i = 0; i < recipes.size(); ++i) {
        const MonumentRecipe& recipe = recipes[i];
        const std::string skin = "monument_" + std::to_string(i + 1);
        const Landmark& landmark = landmarkNamed(recipe.landmark);
        // Recipe and landmark are copied into the function. The outline is set outside the
        // scaling, with the same width as the pedestal's.
        const auto draw = [=](Pen& pen) {
            pen.outlined(2, [&] {
                pen.scaled(landmarkSize, landmarkSize,
                           [&] { landmark.draw(pen, recipe.first, recipe.second); });
            });
        };
        puppet.wear("monument", "monument", {"town/" + skin, room, draw}, {0, 0}, skin);
    }
    puppet.skeleton.animation("level_1_idle").bones["monument"].rotate =
        cycle<AngleKey>(5, 0, [](double time, double phase) {
            return AngleKey{time, 1.5 * wave(phase)};
        });
    return puppet;
}

}  // namespace atelier
