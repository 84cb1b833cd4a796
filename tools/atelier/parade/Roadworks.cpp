/*
 * Builds one puppet for the roadworks, with an animation for each look, and a sheet that shows the
 * looks side by side. All pictures are toys drawn around the same origin, so that works, worker
 * and fence fit together without offsets; the worker has a bone of its own because he alone moves.
 */
#include "atelier/parade/Roadworks.h"

#include "atelier/parade/Toy.h"
#include "atelier/recipes/readRecipe.h"

#include <nlohmann/json.hpp>

namespace atelier {
namespace {

using nlohmann::json;

constexpr const char* looks[] = {"variation_3", "variation_8", "variation_9"};

json readRoadworks(const Art& art) { return readRecipe(art.recipes / "parade" / "roadworks.json"); }

Picture toyPicture(const std::string& name, const json& parts) {
    return {"roadworks_" + name, {-230, -250, 460, 420}, [parts](Pen& pen) {
                pen.outlined(2, [&] { drawToy(pen, parts, View::front); }, fade(ink, 0.8), 250);
            }};
}

/// Workers wear a helmet and a bright vest, whoever they are.
json inWorkingClothes(json people) {
    // update() overwrites these five keys in each entry and leaves the others, such as the hair.
    // The list is a copy, so the recipe stays as it was.
    const json clothes = {
        {"shirt", "tangerine"}, {"top", 1}, {"pants", "blue"}, {"hat", 6}, {"arms", "waving"}};
    for (json& person : people) person.update(clothes);
    return people;
}

}  // namespace

Puppet roadworksPuppet(const Art& art) {
    const json recipe = readRoadworks(art);
    Puppet puppet;
    puppet.skeleton.add(Bone{.name = "worker"});
    puppet.skeleton.add(Slot{.name = "works"});
    puppet.skeleton.add(Slot{.name = "worker", .bone = "worker"});
    // The fence is set on the slot itself and no animation touches it, so that it stands in each
    // look. Added last, as it is also drawn last on the sheet.
    puppet.skeleton.add(Slot{.name = "fence", .attachment = "roadworks_fence"});
    puppet.wear("fence", "roadworks_fence", toyPicture("fence", recipe.at("fence")));
    for (const std::string look : looks) {
        const Picture works = toyPicture(look, recipe.at(look).at("works"));
        const Picture worker = toyPicture(look + "_worker", inWorkingClothes(recipe.at(look).at("worker")));
        puppet.wear("works", works.name, works);
        puppet.wear("worker", worker.name, worker);

        Animation animation;
        animation.slots["works"].attachment = {{0, works.name}};
        animation.slots["worker"].attachment = {{0, worker.name}};
        // One hop of half a second, then a rest until 1.4.
        animation.bones["worker"].translate = {
            {0, 0, 0, easeOut}, {0.25, 0, 10, easeIn}, {0.5, 0, 0}, {1.4, 0, 0}};
        puppet.skeleton.animation(look) = animation;
        // The first look serves as "idle" too.
        if (look == looks[0]) puppet.skeleton.animation("idle") = animation;
    }
    return puppet;
}

void drawRoadworksSheet(Pen& pen, const Art& art) {
    const json recipe = readRoadworks(art);
    pen.rect(0, 0, 1500, 420).fill(road);
    double x = 250;
    for (const char* look : looks) {
        pen.at({x, 250}, [&] {
            toyPicture("", recipe.at(look).at("works")).draw(pen);
            toyPicture("", inWorkingClothes(recipe.at(look).at("worker"))).draw(pen);
            toyPicture("", recipe.at("fence")).draw(pen);
        });
        x += 480;
    }
}

}  // namespace atelier
