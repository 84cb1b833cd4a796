/*
 * Keeps the table that links a landmark's name to its motion and its drawing functions, and
 * answers look-ups in it. Both public functions read the same map, which is built on the first
 * call and never changes afterwards, so the reference that landmarkNamed returns stays good until
 * the program ends.
 */
#include "atelier/town/landmarks/Landmark.h"

#include "atelier/recipes/words.h"
#include "atelier/town/landmarks/food.h"
#include "atelier/town/landmarks/things.h"

#include <map>

namespace atelier {
namespace {

using Motion = Landmark::Motion;

const std::map<std::string, Landmark>& landmarks() {
    // An entry that spins must fill the third field as well. For the others it stays null by the
    // default in Landmark, so a caller has to look at the motion or the pointer before using
    // drawSpun.
    static const std::map<std::string, Landmark> all = {
        {"balls", {Motion::still, drawBalls}},
        {"bed", {Motion::still, drawBed}},
        {"birdcage", {Motion::nod, drawBirdcage}},
        {"books", {Motion::still, drawBooks}},
        {"burger", {Motion::nod, drawBurger}},
        {"cake", {Motion::nod, drawCake}},
        {"carrot", {Motion::nod, drawCarrot}},
        {"croissant", {Motion::nod, drawCroissant}},
        {"cup", {Motion::nod, drawCup}},
        {"dancer", {Motion::twirl, drawDancer}},
        {"dice", {Motion::still, drawDice}},
        {"dumbbell", {Motion::nod, drawDumbbell}},
        {"fish", {Motion::nod, drawFish}},
        {"flowerpot", {Motion::nod, drawFlowerpot}},
        {"frame", {Motion::still, drawMeltingFrame}},
        {"hat", {Motion::nod, drawHat}},
        {"heart", {Motion::nod, drawHeart}},
        {"lily", {Motion::nod, drawLily}},
        {"mirror ball", {Motion::nod, drawMirrorBall}},
        {"moustache", {Motion::nod, drawMoustache}},
        {"pencil", {Motion::nod, drawPencil}},
        {"pin", {Motion::nod, drawPin}},
        {"pizza", {Motion::spin, drawPizza, drawSpunPizza}},
        {"polish", {Motion::nod, drawPolish}},
        {"record", {Motion::spin, drawRecord, drawSpunRecord}},
        {"rings", {Motion::nod, drawRings}},
        {"spray can", {Motion::nod, drawSprayCan}},
        {"teapot", {Motion::nod, drawTeapot}},
        {"top hat", {Motion::nod, drawTopHat}},
        {"tree", {Motion::nod, drawGiantTree}},
    };
    return all;
}

}  // namespace

const Landmark& landmarkNamed(const std::string& name) { return choose(landmarks(), name, "landmark"); }

// The names come out in the map's sorted order, from "balls" to "tree", wherever an entry stands
// in the table.
std::vector<std::string> landmarkNames() {
    std::vector<std::string> names;
    for (const auto& [name, landmark] : landmarks()) names.push_back(name);
    return names;
}

}  // namespace atelier
