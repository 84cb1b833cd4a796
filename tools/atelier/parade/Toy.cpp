/*
 * Draws toys from lists of parts, seen from the front or from behind, and with the same tools the
 * wagon, its lights and the balloons. drawToy() checks each part, drops those of the other view,
 * adds mirrored and shifted copies, and paints all by nearness, so that near parts cover far ones.
 * One key of a part names its shape, and the table of shapes links it to a drawing function.
 * Recipes count forward, aside and up from the toy's foot; onGround() turns this for the view
 * before it is projected.
 */
#include "atelier/parade/Toy.h"

#include "atelier/draw/ColourNames.h"
#include "atelier/draw/Solid.h"
#include "atelier/people/cast.h"
#include "atelier/people/wardrobe.h"
#include "atelier/recipes/words.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <stdexcept>

namespace atelier {
namespace {

using nlohmann::json;
using Numbers = std::vector<double>;

// A toy's own directions turned into those of the city.
Point onGround(double forward, double aside, View view) {
    // The nose points to lower y in the front view and to lower x in the back view. The side with
    // negative aside then lies at higher x or at lower y, so that both views show the same flank.
    return view == View::front ? Point{-aside, -forward} : Point{-forward, aside};
}

Plan planOf(double f0, double s0, double f1, double s1, double radius, View view) {
    // The turn can swap the corners, hence min and max. The wagon's 1.72 by 1.2 becomes 1.2 wide
    // and 1.72 deep in the front view, and the other way round in the back view.
    const Point a = onGround(f0, s0, view), b = onGround(f1, s1, view);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y), radius};
}

/// The walls that one sees of a toy: its nose or tail, and its left side.
Side endSide(View view) { return view == View::front ? Side::left : Side::right; }
Side flankSide(View view) { return view == View::front ? Side::right : Side::left; }

// A part as its drawing function gets it. The functions index place without a check, since
// checkPart() has counted the numbers of a recipe; for a tube it holds only the middle. The recipe
// is a reference and must live until the part is drawn.
struct Part {
    const json& recipe;
    Numbers place;
    View view;

    [[nodiscard]] double number(const char* key, double fallback) const {
        return recipe.value(key, fallback);
    }
    [[nodiscard]] Colour colour(const char* key = "colour", const char* fallback = "snow") const {
        return colourNamed(recipe.value(key, std::string(fallback)));
    }
    /// A second colour around it, up it, or both, which makes a chequer.
    [[nodiscard]] Coat coat() const {
        const Colour own = colour();
        const bool hasStripes = recipe.contains("stripes"), hasBands = recipe.contains("bands");
        if (!hasStripes && !hasBands) return own;
        const Colour other = colourNamed(recipe.at(hasStripes ? "stripes" : "bands").at(0));
        const int around = hasStripes ? recipe.at("stripes").at(1).get<int>() : 0;
        const int up = hasBands ? recipe.at("bands").at(1).get<int>() : 0;
        // Odd fields get the other colour. With 8 stripes and 4 bands, round 0.2 and height 0.1
        // give 1 + 0, the other one; at height 0.3 they give 1 + 1, the own one.
        return [=](double round, double height) {
            return (static_cast<int>(round * around) + static_cast<int>(height * up)) % 2 ? other : own;
        };
    }
    [[nodiscard]] Point ground() const { return onGround(place[0], place[1], view); }
    [[nodiscard]] Plan circle(double radius) const { return atelier::circle(ground().x, ground().y, radius); }
    [[nodiscard]] Point onScreen() const { return placeOf(place[0], place[1], place[2], view); }
};

void drawBox(Pen& pen, const Part& part) {
    const Numbers& p = part.place;
    const Plan plan = planOf(p[0], p[1], p[3], p[4], part.number("round", 0.06), part.view);
    // Keeps the rings of a low box in order: at a height of 0.06, steps of 0.04 from both ends
    // would cross, so soft shrinks to 0.015.
    const double taper = part.number("taper", 0), soft = std::min(0.04, (p[5] - p[2]) / 4);
    loft(pen, plan, {{p[2], -soft / 2}, {p[2] + soft, 0}, {p[5] - soft, -taper}, {p[5], -taper - soft}},
         part.coat(), 9, part.recipe.value("open", false) ? Top::open : Top::closed);
}

void drawEgg(Pen& pen, const Part& part) {
    const Numbers& p = part.place;
    // Unlike a box, an egg has both its heights last. The radius, half of the shorter side, can
    // only be set once the plan is known.
    Plan plan = planOf(p[0], p[1], p[2], p[3], 0, part.view);
    plan.radius = std::min(plan.width(), plan.depth()) / 2;
    plump(pen, plan, p[4], p[5], part.coat());
}

void drawTurned(Pen& pen, const Part& part) {
    // The plan takes the widest radius, and each ring says how far it stays inside: radii of 0.3
    // and 0.5 give offsets of -0.2 and 0.
    double widest = 0;
    const auto profile = part.recipe.at("profile").get<std::vector<std::array<double, 2>>>();
    for (const auto& [radius, z] : profile) widest = std::max(widest, radius);
    std::vector<Ring> rings;
    for (const auto& [radius, z] : profile) rings.push_back({part.place[2] + z, radius - widest});
    Plan plan = part.circle(widest);
    if (part.recipe.value("square", false)) plan.radius = 0.02;
    loft(pen, plan, rings, part.coat(), 9);
}

void drawDrum(Pen& pen, const Part& part) {
    const double z = part.place[2], radius = part.place[3], height = part.place[4];
    // "top" is a radius, while a ring wants an offset: 0.2 on a drum of 0.3 gives -0.1. Without it
    // the walls are straight.
    loft(pen, part.circle(radius), {{z, 0}, {z + height, part.number("top", radius) - radius}}, part.coat(),
         9);
}

void drawCone(Pen& pen, const Part& part) {
    const double z = part.place[2], radius = part.place[3], height = part.place[4];
    loft(pen, part.circle(radius),
         rings(10, [&](double t) { return Ring{z + height * t, -radius * t * 0.98}; }), part.coat(), 9);
}

void drawTube(Pen& pen, const Part& part) {
    Points points;
    for (const Numbers& p : part.recipe.at("tube").get<std::vector<Numbers>>())
        points.push_back(placeOf(p[0], p[1], p[2], part.view));
    const double width = part.number("width", 6);
    const Colour colour = part.colour();
    // The highlight below shifts the points themselves, so the main stroke and the round ends have
    // to be drawn first. The width counts in screen units.
    pen.lines(points).stroke(colour, width);
    for (const Point p : {points.front(), points.back()}) pen.disc(p.x, p.y, width / 2).fill(colour);
    for (Point& p : points) p = p + Point{-width * 0.16, -width * 0.16};
    pen.lines(points).stroke(fade(lit(lit(colour)), 0.8), width * 0.3);
}

void drawRainbow(Pen& pen, const Part& part) {
    constexpr std::array stripes{cherry, tangerine, sun, leaf, blue, grape};
    const Numbers& p = part.place;
    // The width is that of the whole bow. With a radius of 1 and the default 0.5, the six stripes
    // have radii from 1 down to 0.583, cherry outside.
    const double width = part.number("width", 0.5) / stripes.size();
    for (size_t i = 0; i < stripes.size(); ++i) {
        const double radius = p[3] - width * static_cast<double>(i);
        Points arch;
        for (int k = 0; k <= 24; ++k) {
            const double angle = pi * k / 24;
            arch.push_back(placeOf(p[0], p[1] + radius * std::cos(angle),
                                   p[2] + radius * 1.15 * std::sin(angle), part.view));
        }
        pen.lines(arch).stroke(stripes[i], width * 104);
    }
}

void drawWheel(Pen& pen, const Part& part) {
    const Point ground = part.ground();
    // The third number is the radius, not a height: the hub sits one radius above "up", so that
    // the wheel stands on the ground when that is 0.
    const double radius = part.place[2];
    Wall wall(pen, flankSide(part.view), ground.x, ground.y, part.number("up", 0) + radius);
    wall.oval(0, 0, radius, radius * 1.04, ink);
    wall.oval(0, 0, radius * 0.66, radius * 0.69, part.colour());
    for (int i = 0; i < 6; ++i) {
        const double angle = i * pi / 3;
        pen.lines({{0, 0}, {radius * 0.6 * std::cos(angle), radius * 0.62 * std::sin(angle)}})
            .stroke(fade(ink, 0.35), 0.025);
    }
    wall.oval(0, 0, radius * 0.2, radius * 0.21, sun);
}

using Outline = Pen& (*)(Pen&);  // within -1 to 1, y down

// Each function only lays the path and hands back the pen, so that the caller can fill, stroke or
// clip with it. The wings reach out to about 1.25.
const std::map<std::string, Outline> boards = {
    {"heart",
     [](Pen& pen) -> Pen& {
         return pen.moveTo({0, 0.95})
             .curveTo({-0.5, 0.45}, {-1, 0.1}, {-1, -0.4})
             .curveTo({-1, -1.05}, {-0.2, -1.1}, {0, -0.5})
             .curveTo({0.2, -1.1}, {1, -1.05}, {1, -0.4})
             .curveTo({1, 0.1}, {0.5, 0.45}, {0, 0.95})
             .close();
     }},
    {"star", [](Pen& pen) -> Pen& { return pen.star(0, 0.05, 1, 0.5, 5, 0.1); }},
    {"disc", [](Pen& pen) -> Pen& { return pen.disc(0, 0, 1); }},
    {"panel", [](Pen& pen) -> Pen& { return pen.rect(-1, -0.7, 2, 1.4, 0.2); }},
    {"wings",
     [](Pen& pen) -> Pen& {
         pen.moveTo({0, 0.1})
             .curveTo({-0.2, -0.8}, {-1.2, -1.2}, {-1.25, -0.5})
             .curveTo({-1.3, 0.1}, {-0.6, 0.2}, {0, 0.1})
             .close();
         pen.moveTo({0, 0.1})
             .curveTo({0.2, -0.8}, {1.2, -1.2}, {1.25, -0.5})
             .curveTo({1.3, 0.1}, {0.6, 0.2}, {0, 0.1})
             .close();
         pen.moveTo({0, 0.1})
             .curveTo({-0.5, 0.1}, {-1, 0.4}, {-0.8, 0.8})
             .curveTo({-0.5, 1.1}, {-0.1, 0.6}, {0, 0.1})
             .close();
         return pen.moveTo({0, 0.1})
             .curveTo({0.5, 0.1}, {1, 0.4}, {0.8, 0.8})
             .curveTo({0.5, 1.1}, {0.1, 0.6}, {0, 0.1})
             .close();
     }},
    {"waving flag",
     [](Pen& pen) -> Pen& {
         return pen.moveTo({-1, -0.6})
             .curveTo({-0.4, -0.9}, {0.3, -0.2}, {1, -0.6})
             .lineTo({1, 0.5})
             .curveTo({0.3, 0.9}, {-0.4, 0.2}, {-1, 0.5})
             .close();
     }},
};

/// What is painted on a board besides its outline.
void drawFace(Pen& pen, const Part& part, Outline outline) {
    // A list of names, unlike the colour and count that coat() reads. Five names give bands of
    // 0.46, each 0.02 longer so that no gap shows; the width of 3 covers the wings too.
    if (part.recipe.contains("stripes")) {  // colours from the top down
        const auto names = part.recipe.at("stripes").get<std::vector<std::string>>();
        outline(pen).inside([&] {
            const double height = 2.3 / static_cast<double>(names.size());
            for (size_t i = 0; i < names.size(); ++i) {
                pen.rect(-1.5, -1.15 + static_cast<double>(i) * height, 3, height + 0.02)
                    .fill(colourNamed(names[i]));
            }
        });
    }
    if (part.recipe.value("mark", "") == "peace") {
        pen.disc(0, 0, 0.76).fill(snow);
        for (const Point end : {Point{0, -0.8}, {0, 0.8}, {-0.58, 0.56}, {0.58, 0.56}})
            pen.lines({{0, 0}, end}).stroke(part.colour(), 0.22);
    }
    if (part.recipe.contains("edge")) outline(pen).stroke(part.colour("edge"), 0.12);
}

/// A thick cut-out that looks at us from both views; "ahead" lays it flat on the toy's nose or tail instead.
void drawBoard(Pen& pen, const Part& part) {
    const Outline outline = choose(boards, part.recipe.at("shape"), "board");
    const double size = part.place[3];
    const Colour colour = part.colour();
    const auto draw = [&](bool isFace) {
        outline(pen).fill(isFace ? colour : mix(outlineOf(colour), colour, 0.5));
        if (isFace) drawFace(pen, part, outline);
    };
    // An outline has y down but a wall counts up, hence the negative scale. The board has no
    // thickness here.
    if (part.recipe.value("ahead", false)) {
        Wall wall(pen, endSide(part.view), part.ground().x, part.ground().y, part.place[2]);
        return pen.scaled(size, -size, [&] { draw(true); });
    }
    constexpr int slices = 10;
    const double thickness = part.number("thick", 0.12) * 92;
    // From the rearmost slice to the face, slice 0, which alone is painted. With the default
    // thickness of 11.04 the rearmost is shifted 3.9 upwards and 8.8 sideways, to the right in the
    // front view and to the left in the back view.
    for (int slice = slices; slice >= 0; --slice) {
        const double behind = thickness * slice / slices;
        const Point at =
            part.onScreen() + Point{behind * (part.view == View::front ? 0.8 : -0.8), -behind * 0.35};
        pen.at(at.x, at.y, size * 92, 0, [&] { draw(slice == 0); });
    }
}

void drawEyes(Pen& pen, const Part& part) {
    const Numbers& p = part.place;
    for (const double side : {-1.0, 1.0}) {
        const Point at = placeOf(p[0], p[1] + side * p[3], p[2], part.view);
        const double size = p[4];
        pen.oval(at.x, at.y, size * 0.8, size).fill(ink);
        pen.disc(at.x - size * 0.25, at.y - size * 0.35, size * 0.3).fill(snow);
    }
}

void drawDot(Pen& pen, const Part& part) {
    const Point at = part.onScreen();
    // The radius is scaled by 92 as on a board; drawFlower() and drawFlag() take their fourth
    // number directly in screen units.
    pen.oval(at.x, at.y, part.place[3] * 92, part.place[3] * 92 * part.number("flat", 1)).fill(part.colour());
}

void drawFlower(Pen& pen, const Part& part) {
    const Point at = part.onScreen();
    const double size = part.place[3];
    for (int i = 0; i < 6; ++i) {
        const double angle = i * pi / 3;
        pen.disc(at.x + size * 0.62 * std::cos(angle), at.y + size * 0.62 * std::sin(angle), size * 0.44)
            .fill(part.colour());
    }
    pen.disc(at.x, at.y, size * 0.42).fill(part.colour("middle", "sun"));
}

void drawFlag(Pen& pen, const Part& part) {
    const Point foot = part.onScreen();
    const double height = part.place[3];
    pen.at(foot, [&] {
        pen.rect(-1.8, -height, 3.6, height, 1.5).fill(snow);
        pen.disc(0, -height, 4.5).fill(sun);
        pen.moveTo({1, -height + 4})
            .curveTo({14, -height - 3}, {24, -height + 12}, {44, -height + 5})
            .lineTo({34, -height + 15});
        pen.lineTo({42, -height + 25})
            .curveTo({24, -height + 31}, {14, -height + 18}, {1, -height + 26})
            .close()
            .fill(part.colour());
    });
}

void drawGuest(Pen& pen, const Part& part) {
    using people::Walk;
    static const std::map<std::string, Walk::Arms> arms = {
        {"up", Walk::Arms::up}, {"waving", Walk::Arms::waving}, {"down", Walk::Arms::swinging}};
    // The mayor ignores the recipe's clothes. Anyone else starts as the passer-by of number "who"
    // and changes only what the recipe names.
    const bool isMayor = part.recipe.value("cast", "") == "mayor";
    const people::Character who =
        isMayor ? people::mayor()
                : people::dressed(readOutfit(part.recipe, people::passerBy(part.recipe.value("who", 1u))));
    const Walk walk{.isAway = part.view == View::back,
                    .arms = choose(arms, part.recipe.value("arms", "up"), "way to hold the arms"),
                    .enlarged = part.place[3]};
    const Point foot = part.onScreen();
    pen.at(foot.x, foot.y, part.place[3], 0,
           [&] { people::drawPasser(pen, who, walk, people::Shadow::none); });
}

struct Shape {
    void (*draw)(Pen&, const Part&);
    size_t numbers;  // of its place, or of each point of a tube
};
// The number is what checkPart() demands and the functions rely on. A new shape whose place
// doesn't start with forward, aside and up also needs a case in middleOf() and moved(), and its
// new keys have to be allowed in checkPart().
const std::map<std::string, Shape> shapes = {
    {"box", {drawBox, 6}},
    {"egg", {drawEgg, 6}},
    {"turned", {drawTurned, 3}},
    {"drum", {drawDrum, 5}},
    {"cone", {drawCone, 5}},
    {"tube", {drawTube, 3}},
    {"rainbow", {drawRainbow, 4}},
    {"wheel", {drawWheel, 3}},
    {"board", {drawBoard, 4}},
    {"eyes", {drawEyes, 5}},
    {"dot", {drawDot, 4}},
    {"flower", {drawFlower, 4}},
    {"flag", {drawFlag, 4}},
    {"person", {drawGuest, 4}},
    {"ball",
     {[](Pen& pen, const Part& part) {
          const auto draw = part.recipe.value("shiny", false) ? shinyBall : ball;
          draw(pen, part.ground().x, part.ground().y, part.place[2], part.place[3], part.coat());
      },
      4}},
    {"balloons",
     {[](Pen& pen, const Part& part) {
          drawBalloons(pen, part.onScreen(), static_cast<int>(part.place[3]), part.number("size", 13));
      },
      4}},
};

struct Placed {
    double nearness;
    std::function<void()> draw;
};

// The point by which a part is sorted: the average of a tube's points, or the middle of the ground
// that a box or an egg covers, with its lower height. A wheel gets height 0, as its third number
// is the radius.
Numbers middleOf(const std::string& shape, const json& recipe) {
    if (shape == "tube") {
        const auto points = recipe.at("tube").get<std::vector<Numbers>>();
        Numbers middle{0, 0, 0};
        for (const Numbers& p : points)
            for (size_t i = 0; i < 3; ++i) middle[i] += p[i] / static_cast<double>(points.size());
        return middle;
    }
    const auto p = recipe.at(shape).get<Numbers>();
    if (shape == "box") return {(p[0] + p[3]) / 2, (p[1] + p[4]) / 2, p[2]};
    if (shape == "egg") return {(p[0] + p[2]) / 2, (p[1] + p[3]) / 2, p[4]};
    if (shape == "wheel") return {p[0], p[1], 0};
    return {p[0], p[1], p[2]};
}

/// The same shape on the other side of the toy, or moved to another place.
json moved(json recipe, const std::string& shape, bool isMirrored, const Numbers& by) {
    // Only aside changes its sign, and the shift is added after that. A mirrored box from 0.1 to
    // 0.3 aside runs from -0.1 to -0.3, an order that planOf() sorts out.
    const auto change = [&](json& value, bool isAside, size_t axis) {
        value = (isAside && isMirrored ? -value.get<double>() : value.get<double>()) + by[axis];
    };
    json& place = recipe[shape];
    if (shape == "tube") {
        for (json& p : place)
            for (size_t i = 0; i < 3; ++i) change(p[i], i == 1, i);
        return recipe;
    }
    change(place[0], false, 0);
    change(place[1], true, 1);
    // An egg has its second corner before its heights. A wheel's third number is its radius and
    // stays, so a copy can't lift a wheel.
    if (shape == "egg")
        change(place[2], false, 0), change(place[3], true, 1), change(place[4], false, 2);
    else if (shape != "wheel")
        change(place[2], false, 2);
    if (shape == "box") change(place[3], false, 0), change(place[4], true, 1), change(place[5], false, 2);
    return recipe;
}

// The mirrored part and the copies are all made from the original: "both" with two copies gives
// four parts, not six.
std::vector<json> repeated(const json& recipe, const std::string& shape) {
    std::vector<json> all{recipe};
    if (recipe.value("both", false)) all.push_back(moved(recipe, shape, true, {0, 0, 0}));
    for (const Numbers& by : recipe.value("copies", std::vector<Numbers>{}))
        all.push_back(moved(recipe, shape, false, by));
    return all;
}

// Takes the first key that names a shape, so an option must not share its name with a shape.
std::string shapeOf(const json& recipe) {
    for (const auto& [key, value] : recipe.items()) {
        if (shapes.contains(key)) return key;
    }
    throw std::runtime_error("a part without a shape: " + recipe.dump());
}

void checkNumbers(const std::string& key, const json& numbers, size_t count) {
    if (numbers.is_array() && numbers.size() == count &&
        std::ranges::all_of(numbers, [](const json& number) { return number.is_number(); }))
        return;
    throw std::runtime_error("\"" + key + "\" needs " + std::to_string(count) + " numbers, not " +
                             numbers.dump());
}

/// Of all shapes; what a shape itself is drawn with stands beside it.
void checkPart(const json& recipe) {
    const std::string shape = shapeOf(recipe);
    const size_t count = shapes.at(shape).numbers;
    for (const json& place : shape == "tube" ? recipe.at(shape) : json::array({recipe.at(shape)}))
        checkNumbers(shape, place, count);
    for (const json& by : recipe.value("copies", json::array())) checkNumbers("copies", by, 3);

    // One list of keys serves all shapes: a "taper" on a drum passes but isn't read. "top" is a
    // radius for a drum and a kind of clothing for a person.
    json words = recipe;
    words.erase(shape);
    allowOnly(words, {"colour", "stripes", "bands",  "both",    "copies", "seen",  "near",  "round", "taper",
                      "open",   "shiny",   "top",    "profile", "square", "width", "shape", "edge",  "thick",
                      "mark",   "ahead",   "middle", "size",    "flat",   "up",    "who",   "cast",  "arms",
                      "hair",   "shirt",   "pants",  "hairdo",  "hat",    "bottom"});
}

}  // namespace

Point placeOf(double forward, double aside, double up, View view) {
    const Point ground = onGround(forward, aside, view);
    return project(ground.x, ground.y, up);
}

// Greater is nearer. A point at 0.68 forward and 0 aside has 0.68 in the front view and -0.68 in
// the back view.
double nearness(double forward, double aside, View view) {
    const Point ground = onGround(forward, aside, view);
    return ground.x - ground.y;
}

// Starts from the outfit it is given and replaces only what the recipe names, so that two
// different passers-by stay different in the same shirt.
people::Figure readOutfit(const json& recipe, people::Figure outfit) {
    const auto colour = [&](const char* key, Colour& field) {
        if (recipe.contains(key)) field = colourNamed(recipe.at(key));
    };
    colour("hair", outfit.hairColour);
    colour("shirt", outfit.topColour);
    colour("pants", outfit.bottomColour);
    const auto kind = [&](const char* key, int count, int& field) {
        field = people::kindAmong(count, recipe.value(key, field), key);
    };
    kind("hairdo", people::hairCount, outfit.hair);
    kind("hat", people::hatCount, outfit.hat);
    kind("top", people::topCount, outfit.top);
    kind("bottom", people::bottomCount, outfit.bottom);
    return outfit;
}

void drawToy(Pen& pen, const json& parts, View view) {
    std::vector<Placed> all;
    // Has to be complete before the first closure is made: the closures refer to its elements, and
    // another push_back() could move them.
    std::vector<json> recipes;
    for (const json& recipe : parts) {
        checkPart(recipe);
        // A part without "seen" falls back to the present view and so shows in both. The check
        // comes before the skip, so that a mistake shows up whichever view is drawn.
        if (recipe.value("seen", view == View::front ? "front" : "back") !=
            (view == View::front ? "front" : "back"))
            continue;
        for (json& copy : repeated(recipe, shapeOf(recipe))) recipes.push_back(std::move(copy));
    }
    for (const json& recipe : recipes) {
        const std::string shape = shapeOf(recipe);
        const Numbers middle = middleOf(shape, recipe);
        // Height adds a little, so that of two parts on the same spot the upper one is drawn
        // later: 0.5 up counts 0.025. "near" shifts the order by hand.
        const double near =
            nearness(middle[0], middle[1], view) + middle[2] * 0.05 + recipe.value("near", 0.0);
        const Numbers place = shape == "tube" ? middle : recipe.at(shape).get<Numbers>();
        all.push_back({near, [&pen, &recipe, shape, place, view] {
                           shapes.at(shape).draw(pen, Part{recipe, place, view});
                       }});
    }
    std::stable_sort(all.begin(), all.end(),
                     [](const Placed& a, const Placed& b) { return a.nearness < b.nearness; });
    for (const Placed& placed : all) placed.draw();
}

void drawWagon(Pen& pen, Colour skirt, Colour swags, View view) {
    const Plan plan = planOf(-0.86, -0.6, 0.86, 0.6, 0.2, view);
    // Wheels come before the skirt, which starts at 0.12 and covers them above that. Only the
    // flank that one sees gets them.
    for (const double forward : {-0.5, 0.5}) {
        const json wheel = {{"colour", "snow"}};
        drawWheel(pen, {wheel, {forward, -0.56, 0.16}, view});
    }
    loft(
        pen, plan, {{0.12, 0.02}, {0.5, 0}},
        [=](double, double up) { return mix(mix(skirt, dark(skirt), 0.5), skirt, up); }, 8);
    // Swags of cloth with gold tips on the two sides that one sees.
    for (const Side side : bothSides) {
        // The left wall runs along x, the right one along y. In the front view the left is 1.2 -
        // 0.28 = 0.92 long with four swags of 0.23, the right 1.44 with six of 0.24; in the back
        // view they change places.
        const double length = side == Side::left ? plan.width() - 0.28 : plan.depth() - 0.28;
        const int count = length > 1.2 ? 6 : 4;
        const double width = length / count;
        Wall wall(pen, side, side == Side::left ? 0 : plan.x1, side == Side::left ? plan.y0 : 0, 0);
        for (int i = 0; i < count; ++i) {
            const double u = -length / 2 + i * width;
            pen.moveTo({u, 0.5})
                .lineTo({u + width, 0.5})
                .curveTo({u + width * 0.9, 0.24}, {u + width * 0.1, 0.24}, {u, 0.5})
                .close();
            pen.fill(wall.tone(swags));
            wall.oval(u, 0.44, 0.03, 0.036, sun);
        }
    }
    slab(pen, grown(plan, 0.05), 0.5, deckHeight, snow);
    flat(pen, grown(plan, -0.03), deckHeight).fill(mix(skirt, snow, 0.55));
}

void drawWagonShadow(Pen& pen, View view) {
    castShadow(pen, planOf(-0.86, -0.6, 0.86, 0.6, 0.2, view), 0.16, 0.22);
}

void drawWagonLights(Pen& pen, View view) {
    // The same outline as the slab in drawWagon(), 0.86 by 0.6 grown by 0.05; the two have to
    // change together.
    const auto edge = edgeOf(planOf(-0.91, -0.65, 0.91, 0.65, 0.25, view), 0, 4);
    int bulb = 0;
    // Only the second half of the edge carries bulbs; the modulo joins its last point to the
    // first.
    for (size_t i = edge.size() / 2; i < edge.size(); ++i) {
        const EdgePoint &from = edge[i], &to = edge[(i + 1) % edge.size()];
        // A piece of 1.0 gets six bulbs, a very short one still gets one. The loop stops before
        // the piece's end, because the next one starts there.
        const int count = std::max(1, static_cast<int>(std::hypot(to.x - from.x, to.y - from.y) / 0.15));
        for (int k = 0; k < count; ++k, ++bulb) {
            const double share = static_cast<double>(k) / count;
            const Point at =
                project(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share, 0.535);
            pen.disc(at.x, at.y, 5.2).fill(confetti[static_cast<size_t>(bulb) % std::size(confetti)]);
            pen.disc(at.x - 1.4, at.y - 1.6, 2).fill(fade(snow, 0.9));
        }
    }
}

void drawBalloons(Pen& pen, Point foot, int count, double radius) {
    for (int i = 0; i < count; ++i) {
        // The balloons fan out around straight up, 0.34 radians apart, and every second string is
        // longer. Of seven with a radius of 15, the outermost lean by 1.02 radians, and the
        // middles lie 54 or 79.5 from the foot.
        const double angle = -pi / 2 + (i - (count - 1) / 2.0) * 0.34, length = radius * (3.6 + i % 2 * 1.7);
        const Point at = foot + Point{length * std::cos(angle), length * std::sin(angle)};
        pen.curve(foot, {foot.x, foot.y - length * 0.4}, {at.x, at.y + radius * 2}, {at.x, at.y + radius})
            .stroke(fade(snow, 0.9), 1.6);
        const Colour colour = confetti[static_cast<size_t>(i * 3 + 1) % std::size(confetti)];
        pen.poly({{at.x, at.y + radius},
                  {at.x - radius * 0.2, at.y + radius * 1.3},
                  {at.x + radius * 0.2, at.y + radius * 1.3}})
            .fill(dark(colour));
        pen.oval(at.x, at.y, radius * 0.88, radius * 1.08)
            .gradient({at.x - radius, at.y - radius}, {at.x + radius, at.y + radius}, lit(colour),
                      dark(colour));
        pen.oval(at.x - radius * 0.34, at.y - radius * 0.42, radius * 0.24, radius * 0.15)
            .fill(fade(snow, 0.7));
    }
}

}  // namespace atelier
