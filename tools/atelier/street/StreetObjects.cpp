/*
 * Builds the animated puppets that block a parade, along with a sheet that shows their pictures at
 * a glance. Pictures of the roadblock and the coloured gate come from parts in objects.json, while
 * the people are drawn by code from a number, a cause and a walk. Each builder adds bones before
 * the slots that hang on them, then wears pictures on the slots, then writes keys into named
 * animations. Both causes share one skeleton and differ only by skin. project() and the pen count
 * y downwards but the skeleton counts it upwards, so each projected foot has its y negated on the
 * way into a bone.
 */
#include "atelier/street/StreetObjects.h"

#include "atelier/draw/City.h"
#include "atelier/parade/Toy.h"
#include "atelier/people/cast.h"
#include "atelier/recipes/readRecipe.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>

namespace atelier {
namespace {

using nlohmann::json;

constexpr const char* folder = "map/temp_map/objects/";
constexpr double blockAbove =
    62;  // the middle of a two by two block lies so far above the centre of its lowest cell

json readObjects(const Art& art) { return readRecipe(art.recipes / "street" / "objects.json"); }

// The lambda takes its own copy of the parts, because the puppets leave streetObjects() while the
// json read there dies with that call.
Picture toyPicture(const std::string& name, const json& parts) {
    return {folder + name, {-260, -260, 520, 440}, [parts](Pen& pen) {
                pen.outlined(2, [&] { drawToy(pen, parts, View::front); }, fade(ink, 0.8), 260);
            }};
}

// A barrier covers the near half of its block: the game lifts it to the block's middle, this moves it back.
constexpr Point barrierPlace{cellWidth / 4, -cellHeight / 4};

// Barrier and lamps are two slots on one bone, so the lamps can blink by themselves and still stay
// in place on the barrier.
Puppet roadblock(const json& objects) {
    Puppet puppet;
    puppet.skeleton.add(Bone{.name = "barrier", .x = barrierPlace.x, .y = barrierPlace.y});
    puppet.skeleton.add(Slot{.name = "barrier", .bone = "barrier", .attachment = "barrier"});
    puppet.skeleton.add(Slot{.name = "lamps", .bone = "barrier", .attachment = "lamps"});
    puppet.wear("barrier", "barrier", toyPicture("roadblock", objects.at("roadblock")));
    puppet.wear("lamps", "lamps", toyPicture("roadblock_lamps", objects.at("roadblock_lamps")));
    // Stepped keys hold their value until the next one: the lamps are lit from 0 to 0.5 s and
    // invisible from 0.5 to 1 s. The last key repeats the first and gives the loop its length.
    puppet.skeleton.animation("idle").slots["lamps"].colour = {
        {0, {1, 1, 1, 1}, stepped}, {0.5, {1, 1, 1, 0}, stepped}, {1, {1, 1, 1, 1}}};
    return puppet;
}

// The gate's bone is a child of the posts' bone and has no offset of its own. Moving it lifts the
// gate alone, while the posts keep their place on the block.
Puppet colourGate(const json& objects) {
    Puppet puppet;
    puppet.skeleton.add(Bone{.name = "posts", .x = barrierPlace.x, .y = barrierPlace.y});
    puppet.skeleton.add(Bone{.name = "gate", .parent = "posts"});
    puppet.skeleton.add(Slot{.name = "gate", .bone = "gate", .attachment = "gate"});
    puppet.skeleton.add(Slot{.name = "posts", .bone = "posts", .attachment = "posts"});
    puppet.wear("gate", "gate", toyPicture("colour_gate", objects.at("colour_gate")));
    puppet.wear("posts", "posts", toyPicture("colour_gate_posts", objects.at("colour_gate_posts")));
    // The gate floats up by 3 and back in 1.6 s. First and last key are equal, so the loop closes
    // without a jump.
    puppet.skeleton.animation("idle").bones["gate"].translate = {
        {0, 0, 0, easeInOut}, {0.8, 0, 3, easeInOut}, {1.6, 0, 0}};

    Animation& opening = puppet.skeleton.animation("opening");
    // The gate rises by 90 in 0.6 s but stays opaque until 0.35 s, so the fade takes only the last
    // 0.25 s of the climb.
    opening.bones["gate"].translate = {{0, 0, 0, easeIn}, {0.6, 0, 90}};
    opening.slots["gate"].colour = {{0, {1, 1, 1, 1}}, {0.35, {1, 1, 1, 1}}, {0.6, {1, 1, 1, 0}}};
    // An empty attachment takes the gate away and leaves the posts, which matches how the opening
    // ends, with the gate at alpha 0.
    puppet.skeleton.animation("idle_empty").slots["gate"].attachment = {{0, std::nullopt}};
    return puppet;
}

enum class Cause { protest, peace };
constexpr double signsInTheStreet = 1.7;  // large enough to be read
// The names serve twice: as skin names in wear() and as the start of the picture names. Changing
// one changes both.
constexpr std::pair<Cause, const char*> causes[] = {{Cause::protest, "protest"}, {Cause::peace, "peace"}};

/// The three whom everybody knows come first; others sulk with them.
people::Actor protester(int number, Cause cause) {
    using namespace people;
    const Temper temper = cause == Cause::peace ? Temper::cheered : Temper::sulking;
    // The pose of the others is borrowed from the first two entries here, so grumblers() has to
    // return at least two.
    const std::vector<Actor> known = grumblers(temper, signsInTheStreet);
    const auto place = static_cast<size_t>(number);
    if (place < known.size()) return known[place];

    // The seed depends on the number alone, for example 3 gives 16 and 4 gives 21, so the standing
    // crowd and the sheet ask for the same person under the same number.
    Figure other = passerBy(static_cast<unsigned>(number * 5 + 1));
    // A protest turns the others grey, with the darker or paler top chosen by odd or even number.
    // For peace they keep the colours passerBy() gave them.
    if (cause == Cause::protest) {
        other.hairColour = other.bottomColour = other.shoeColour = greyDark;
        other.topColour = number % 2 ? greyCoat : greyPale;
    }
    return {dressed(other), known[place % 2].pose, drab};
}

// The foot is at the origin. The shadow comes first so that the figure stands on top of it.
void drawProtester(Pen& pen, int number, Cause cause, const people::Walk& walk) {
    const people::Actor actor = protester(number, cause);
    pen.oval(3, 0, 14, 6).fill(fade(ink, 0.22));
    people::Brush brush(pen);
    people::drawPasser(brush, actor.who, walk, actor.pose);
}

Picture protesterPicture(int number, Cause cause, const char* causeName, const people::Walk& walk,
                         const std::string& step) {
    // Cause, number and step together keep the names apart: a standing figure is "protest_4", a
    // walking one "protest_0_away_2".
    const std::string name = folder + std::string(causeName) + "_" + std::to_string(number) + step;
    // Everything is captured by value, the walk too, since callers pass temporaries and loop
    // variables that are gone when the picture is drawn.
    return {name, {-64, -125, 128, 140}, [=](Pen& pen) { drawProtester(pen, number, cause, walk); }};
}

/// Where a standing group spreads over its block, in cells from the middle, from back to front.
constexpr Point crowd[] = {{-0.62, 0.6}, {0.05, 0.66},   {-0.5, 0.02}, {0.2, 0.12},
                           {0.66, 0.3},  {-0.12, -0.56}, {0.56, -0.5}};

Puppet standingProtesters() {
    Puppet puppet;
    // How many protesters each animation leaves standing. The places run over all seven entries of
    // crowd, so 7 means everybody.
    const std::pair<const char*, int> crowds[] = {
        {"idle", 7}, {"idle_health_00", 2}, {"idle_health_20", 4}, {"idle_health_40", 7}};
    for (int i = 0; i < static_cast<int>(std::size(crowd)); ++i) {
        const std::string slot = "protester_" + std::to_string(i);
        // Slots are added in the order of crowd, from back to front, so that those in front cover
        // those behind.
        const Point foot = project(crowd[i].x, crowd[i].y);
        puppet.skeleton.add(Bone{.name = slot, .x = foot.x, .y = -foot.y});
        puppet.skeleton.add(Slot{.name = slot, .bone = slot, .attachment = slot});
        // Both causes wear their picture under the same slot and key. The animations name only the
        // key, and the skin decides whose picture appears.
        for (const auto& [cause, causeName] : causes)
            puppet.wear(slot, slot, protesterPicture((i + 4) % 7, cause, causeName, {}, ""), {0, 0},
                        causeName);
        for (const auto& [name, count] : crowds) {
            // The places 0 to 6 get the numbers 4, 5, 6, 0, 1, 2, 3. With a count of 2 only the
            // numbers 0 and 1 remain, at places 3 and 4; with 4 the places 3 to 6 stay filled.
            Animation& animation = puppet.skeleton.animation(name);
            // The ones in the middle stay to the last.
            const bool isThere = (i + 4) % 7 < count;
            // Those who left need an explicit empty key, because the slot shows its protester by
            // default.
            animation.slots[slot].attachment = {{0, isThere ? std::optional(slot) : std::nullopt}};
            // The factor 3 shuffles the hops, so neighbours in the list don't jump one after the
            // other: the places start at 0, 3, 6, 2, 5, 1 and 4 times 0.13 s. The latest starts at
            // 0.78 s and lands at 1.10 s, still before the end at 1.2 s. A later start would put
            // the keys out of order.
            const double start = 0.13 * (i * 3 % 7);
            animation.bones[slot].translate = {{0, 0, 0},
                                               {start, 0, 0, easeOut},
                                               {start + 0.16, 0, 9, easeIn},
                                               {start + 0.32, 0, 0},
                                               {1.2, 0, 0}};
        }
    }
    return puppet;
}

Puppet walkingProtesters() {
    constexpr int steps = 4;
    constexpr double stepTime = 0.14;
    constexpr Point places[] = {{-0.35, 0.35}, {-0.3, -0.35}, {0.4, 0.1}};
    struct Way {
        const char* name;
        bool isAway, isMirrored;
    };
    // Two drawn views serve four directions: idle_315 is idle mirrored and idle_225 is idle_135
    // mirrored. That takes 48 pictures, from 3 people, 2 causes, 2 views and 4 steps.
    constexpr Way ways[] = {{"idle", true, false},
                            {"idle_135", false, false},
                            {"idle_225", false, true},
                            {"idle_315", true, true},
                            {"death", false, false}};

    Puppet puppet;
    // A common parent lifts all three walkers to the middle of the block and gives the mirroring a
    // single bone to act on.
    puppet.skeleton.add(Bone{.name = "group", .y = blockAbove});
    for (int i = 0; i < static_cast<int>(std::size(places)); ++i) {
        const std::string slot = "protester_" + std::to_string(i);
        const Point foot = project(places[i].x, places[i].y);
        puppet.skeleton.add(Bone{.name = slot, .parent = "group", .x = foot.x, .y = -foot.y});
        puppet.skeleton.add(Slot{.name = slot, .bone = slot, .attachment = "front_0"});
        for (const bool isAway : {false, true}) {
            for (int step = 0; step < steps; ++step) {
                const std::string key = (isAway ? "away_" : "front_") + std::to_string(step);
                // Each picture shows the middle of its quarter of the stride: 0.125, 0.375, 0.625
                // and 0.875.
                const people::Walk walk{.isAway = isAway, .stride = (step + 0.5) / steps};
                for (const auto& [cause, causeName] : causes) {
                    puppet.wear(slot, key, protesterPicture(i, cause, causeName, walk, "_" + key), {0, 0},
                                causeName);
                }
            }
        }
        for (const Way& way : ways) {
            Animation& animation = puppet.skeleton.animation(way.name);
            // One key more than there are steps: the fifth, at 0.56 s, repeats the first and
            // closes the loop. Adding i puts each walker a step ahead of the one before, so they
            // don't march in time.
            for (int step = 0; step <= steps; ++step) {
                animation.slots[slot].attachment.push_back(
                    {step * stepTime,
                     (way.isAway ? "away_" : "front_") + std::to_string((step + i) % steps)});
            }
        }
        Animation& death = puppet.skeleton.animation("death");
        // They jump onto the float that they have caught and hop for joy, one after the other, until it
        // leaves.
        const double start = 0.1 * i;
        // Translation counts from the bone's own place, so that place is subtracted here. The
        // three land at x -26, 0 and 26 and all at 62 above the group, wherever they walked
        // before.
        const Point deck{(i - 1) * 26.0 - foot.x, 62 + foot.y};
        // The last of them lands for good at 0.2 + 0.95 = 1.15 s, and the fade starts only after
        // that, at 1.2 s.
        death.slots[slot].colour = {{0, {1, 1, 1, 1}}, {1.2, {1, 1, 1, 1}}, {1.6, {1, 1, 1, 0}}};
        death.bones[slot].translate = {{0, 0, 0},
                                       {start, 0, 0, easeOut},
                                       {start + 0.2, deck.x, deck.y + 50, easeIn},
                                       {start + 0.35, deck.x, deck.y, easeOut},
                                       {start + 0.5, deck.x, deck.y + 22, easeIn},
                                       {start + 0.65, deck.x, deck.y, easeOut},
                                       {start + 0.8, deck.x, deck.y + 22, easeIn},
                                       {start + 0.95, deck.x, deck.y}};
    }
    // A negative x scale flips the pictures and also the places: who walked on the left now walks
    // on the right.
    for (const Way& way : ways)
        puppet.skeleton.animation(way.name).bones["group"].scale = {{0, way.isMirrored ? -1.0 : 1.0, 1}};
    return puppet;
}

}  // namespace

// Throws if one of the four toys is absent from objects.json, as at() does not accept a missing
// key.
std::map<std::string, Puppet> streetObjects(const Art& art) {
    const json objects = readObjects(art);
    return {{"parade/missions/roadblock.json", roadblock(objects)},
            {"parade/missions/color_block.json", colourGate(objects)},
            {"parade/protesters/protesters.json", standingProtesters()},
            {"parade/protesters/moving_protesters.json", walkingProtesters()}};
}

void drawStreetObjectsSheet(Pen& pen, const Art& art) {
    pen.rect(0, 0, 1600, 700).fill(road);
    const json objects = readObjects(art);
    double x = 220;
    // The second picture of each pair goes over the first, in the same order as the slots of the
    // puppets. The pairs stand at x 220 and 600, the two crowds at 980 and 1360.
    for (const std::pair<const char*, const char*>& pictures :
         {std::pair{"roadblock", "roadblock_lamps"}, {"colour_gate", "colour_gate_posts"}}) {
        pen.at({x, 200}, [&] {
            toyPicture(pictures.first, objects.at(pictures.first)).draw(pen);
            toyPicture(pictures.second, objects.at(pictures.second)).draw(pen);
        });
        x += 380;
    }
    for (const auto& [cause, name] : causes) {
        pen.at({x, 200}, [&, cause = cause] {
            for (int i = 0; i < static_cast<int>(std::size(crowd)); ++i) {
                // Here the number is simply the place, without the shift by 4 that the puppet
                // uses, so the same people stand in different spots.
                pen.at(project(crowd[i].x, crowd[i].y), [&] { drawProtester(pen, i, cause, {}); });
            }
        });
        // Four steps from the front, then four from behind, while i % 3 goes through the three
        // people who walk. The row for protest runs from x 240 to 870, the one for peace from 620
        // to 1250.
        for (int i = 0; i < 8; ++i) {
            const people::Walk walk{.isAway = i > 3, .stride = (i % 4 + 0.5) / 4};
            pen.at({x - 740 + i * 90, cause == Cause::protest ? 500.0 : 650.0},
                   [&, cause = cause] { drawProtester(pen, i % 3, cause, walk); });
        }
        x += 380;
    }
}

}  // namespace atelier
