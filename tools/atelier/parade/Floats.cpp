/*
 * Builds a puppet for each float of the recipe and lays out the sheets that show them. A Float
 * makes the pieces of one view, from back to front; puppetOf() gives each piece a bone and a slot
 * in one skeleton that both views share, then fills the animations: slots of the view shown get
 * pictures and moves, those of the other view are hidden. Levels have no pictures of their own: a
 * higher one shows more pieces and enlarges the joke through its bone.
 */
#include "atelier/parade/Floats.h"

#include "atelier/check/SkeletonView.h"
#include "atelier/draw/City.h"
#include "atelier/draw/ColourNames.h"
#include "atelier/parade/Toy.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/recipes/words.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <functional>

namespace atelier {
namespace {

using nlohmann::json;

constexpr int levels = 3;
constexpr double jokeScale = 1.32;  // drawn for the highest level, so that it never blurs
constexpr std::array jokeSizes{0.8, 0.9, 1.0};
constexpr double period = 1.2;      // seconds of a dance
constexpr double groundBelow = 18;  // the float's origin lies so far above the middle of its ground

enum class Motion { still, joke, dance, sway };

/// Something on a float: drawn around its own foot, so that it can dance there.
struct Piece {
    std::string slot;
    Point foot;  // y down, from the middle of the ground
    Picture picture;
    std::optional<Picture> otherPose;
    int fromLevel = 1;
    Motion motion = Motion::still;
};

struct Guest {
    double forward, aside;
    int fromLevel;
};
// Two guests at level 1, four at level 2, six at level 3. The index becomes part of the slot's
// name; a negative aside lies on the flank that both views show.
constexpr Guest guests[] = {{0.68, -0.42, 1}, {-0.68, -0.42, 1}, {-0.68, 0.42, 2},
                            {0.68, 0.42, 2},  {0.05, -0.48, 3},  {-0.05, 0.48, 3}};

/// One family in one view.
class Float {
public:
    // The recipe is kept by reference and has to outlive the Float, so nothing that goes into a
    // Piece may refer to it.
    Float(std::string id, const json& recipe, View view) : _id(std::move(id)), _recipe(recipe), _view(view) {
        allowOnly(recipe, {"wagon", "people", "moves", "joke"});
        if (_recipe.contains("wagon")) addWagon();
        const double deck = _recipe.contains("wagon") ? deckHeight : 0;
        // The wagon and its lights are already in _pieces and stay behind all riders. The joke
        // counts as 0: in the front view the guest at 0.68, -0.42 comes to 1.1 and stands before
        // it, the one at -0.68, 0.42 comes to -1.1 and stands behind it.
        std::vector<std::pair<double, Piece>> riders;
        riders.emplace_back(0.0, joke(deck));
        int number = 0;
        for (const Guest& place : guests)
            riders.emplace_back(nearness(place.forward, place.aside, view), guest(number++, place, deck));
        riders.emplace_back(nearness(-0.72, 0.5, view), balloons(deck));
        std::stable_sort(riders.begin(), riders.end(),
                         [](const auto& a, const auto& b) { return a.first < b.first; });
        for (auto& [near, piece] : riders) _pieces.push_back(std::move(piece));
    }

    /// From back to front.
    [[nodiscard]] const std::vector<Piece>& pieces() const { return _pieces; }

private:
    [[nodiscard]] std::string named(const std::string& what) const { return _id + "_" + what + ending(); }
    [[nodiscard]] std::string ending() const { return _view == View::front ? "_front" : "_back"; }

    void addWagon() {
        const Colour skirt = colourNamed(_recipe.at("wagon").at(0)),
                     swags = colourNamed(_recipe.at("wagon").at(1));
        const Rect room{-180, -170, 360, 300};
        // A local copy lets the lambda capture the view alone. With _view it would capture this,
        // and the Float is gone once puppetOf() returns.
        const View view = _view;
        _pieces.push_back({"wagon" + ending(), {0, 0}, {named("wagon"), room, [=](Pen& pen) {
                                                            drawWagonShadow(pen, view);
                                                            pen.outlined(
                                                                2.2,
                                                                [&] { drawWagon(pen, skirt, swags, view); },
                                                                fade(ink, 0.8), 200);
                                                        }}});
        // The picture's name leaves out the family, as the lights look the same on each wagon;
        // anything that depends on the recipe needs named().
        _pieces.push_back(
            {.slot = "lights" + ending(),
             .foot = {0, 0},
             .picture = {"wagon_lights" + ending(), room, [=](Pen& pen) { drawWagonLights(pen, view); }},
             .fromLevel = 2});
    }

    // drawToy() checks the parts only when the picture is drawn, so naming() stands around the
    // drawing here as well as around puppetOf().
    [[nodiscard]] Piece joke(double deck) const {
        const json parts = _recipe.at("joke");
        const View view = _view;
        return {.slot = "joke" + ending(),
                .foot = placeOf(0, 0, deck, view),
                .picture = {named("joke"),
                            {-250, -420, 500, 540},
                            [=, id = _id](Pen& pen) {
                                const auto draw = [&] { drawToy(pen, parts, view); };
                                pen.at(0, 0, jokeScale, 0, [&] {
                                    pen.outlined(1.7, [&] { naming(id, draw); }, fade(ink, 0.8), 320);
                                });
                            }},
                .motion = Motion::joke};
    }

    // Each family has two looks, so that guests 0, 2 and 4 share the picture cheers_0 of a view.
    // What a picture shows may therefore depend on the look, but not on the number or the place.
    [[nodiscard]] Piece guest(int number, const Guest& place, double deck) const {
        const json clothes = _recipe.value("people", json::object());
        const int look = number % 2;
        // The id alone picks the passers-by: "mayor" gives 5 * 3 + 114 = 129 for the first look
        // and 130 for the second. It must not be empty, because of back().
        const people::Character who = people::dressed(
            readOutfit(clothes, people::passerBy(static_cast<unsigned>(_id.size() * 3 + _id.back() + look))));
        const auto pose = [&](const char* name, people::Walk::Arms arms) {
            const people::Walk walk{.isAway = _view == View::back, .arms = arms};
            return Picture{named(name + std::to_string(look)), {-40, -100, 80, 115}, [=](Pen& pen) {
                               people::drawPasser(pen, who, walk);
                           }};
        };
        return {.slot = "guest_" + std::to_string(number) + ending(),
                .foot = placeOf(place.forward, place.aside, deck, _view),
                .picture = pose("cheers_", people::Walk::Arms::up),
                .otherPose = pose("waves_", people::Walk::Arms::waving),
                .fromLevel = place.fromLevel,
                .motion = Motion::dance};
    }

    [[nodiscard]] Piece balloons(double deck) const {
        return {.slot = "balloons" + ending(),
                .foot = placeOf(-0.72, 0.5, deck, _view),
                .picture = {"float_balloons",
                            {-80, -130, 160, 140},
                            [](Pen& pen) { pen.outlined(1.6, [&] { drawBalloons(pen, {0, 0}, 7, 15); }); }},
                .fromLevel = 3,
                .motion = Motion::sway};
    }

    std::string _id;
    const json& _recipe;
    View _view;
    std::vector<Piece> _pieces;
};

/// The joke's own way of moving, around its foot on the deck.
BoneMoves jokeMoves(const std::string& kind, double size) {
    // The last key of each move repeats the first, so that the animation can loop without a jump.
    // An unknown kind isn't refused: such a joke stands still at its size.
    const double half = period / 2;
    BoneMoves moves;
    moves.scale = {{0, size, size}};
    if (kind == "hop") {
        moves.translate = {{0, 0, 0, easeOut},
                           {half / 2, 0, 9, easeIn},
                           {half, 0, 0, easeOut},
                           {half * 1.5, 0, 9, easeIn},
                           {period, 0, 0}};
        moves.scale = {{0, size * 1.03, size * 0.95, easeOut},
                       {half / 2, size * 0.99, size * 1.02, easeIn},
                       {half, size * 1.03, size * 0.95, easeOut},
                       {half * 1.5, size * 0.99, size * 1.02, easeIn},
                       {period, size * 1.03, size * 0.95}};
    } else if (kind == "sway") {
        moves.rotate = {{0, -3, easeInOut}, {half, 3, easeInOut}, {period, -3}};
    } else if (kind == "breathe") {
        moves.scale = {
            {0, size, size, easeInOut}, {half, size * 1.03, size * 1.05, easeInOut}, {period, size, size}};
    }
    return moves;
}

// A jump takes 0.4 of the 1.2 seconds. With number 2 it starts at 0.6, peaks at 0.8 and lands at
// 1.0, still within the period.
BoneMoves danceMoves(int number) {
    // Neighbours jump one after the other.
    const double start = period / 4 * (number % 3), rise = period / 6;
    return {.translate = {{0, 0, 0},
                          {start, 0, 0, easeOut},
                          {start + rise, 0, 10, easeIn},
                          {start + 2 * rise, 0, 0},
                          {period, 0, 0}}};
}

void animate(Animation& animation, const Piece& piece, int level, int number, const std::string& jokeKind) {
    SlotMoves& slot = animation.slots[piece.slot];
    if (piece.fromLevel > level) {
        slot.attachment = {{0, std::nullopt}};
        return;
    }
    slot.attachment = {{0, piece.picture.name}};
    if (piece.otherPose) {
        // The pose changes at 0.6, 0.7 or 0.8 seconds, so that the guests don't all swap arms at
        // once.
        const double turn = period / 2 + 0.1 * (number % 3);
        slot.attachment.push_back({turn, piece.otherPose->name});
    }
    if (piece.motion == Motion::joke)
        animation.bones[piece.slot] = jokeMoves(jokeKind, jokeSizes[static_cast<size_t>(level - 1)]);
    if (piece.motion == Motion::dance) animation.bones[piece.slot] = danceMoves(number);
    if (piece.motion == Motion::sway)
        animation.bones[piece.slot].rotate = {{0, -4, easeInOut}, {period / 2, 4, easeInOut}, {period, -4}};
}

struct FloatAnimation {
    std::string name;
    int level;
    View view;
};

std::vector<FloatAnimation> animationsOf(const std::string& id) {
    // These animations are called level 1 but show the pieces of level 2, with four guests and no
    // balloons, and the joke at 0.9.
    if (id == "mayor")
        return {{"level_1_idle", 2, View::front},
                {"level_1_idle_135", 2, View::front},
                {"level_1_idle_45", 2, View::back}};
    std::vector<FloatAnimation> all;
    for (int level = 1; level <= levels; ++level) {
        const std::string step = "level_" + std::to_string(level);
        all.push_back({"shop_" + step, level, View::front});
        all.push_back({step + "_idle_135", level, View::front});
        all.push_back({step + "_idle_45", level, View::back});
    }
    return all;
}

Puppet puppetOf(const std::string& id, const json& recipe) {
    Puppet puppet;
    const std::map<View, Float> views{{View::front, Float(id, recipe, View::front)},
                                      {View::back, Float(id, recipe, View::back)}};
    for (const auto& [view, drawn] : views) {
        for (const Piece& piece : drawn.pieces()) {
            // Feet count y downwards and bones upwards, hence the minus: a foot at y 0 gets a bone
            // at -18.
            puppet.skeleton.add(
                Bone{.name = piece.slot, .x = piece.foot.x, .y = -piece.foot.y - groundBelow});
            puppet.skeleton.add(Slot{.name = piece.slot, .bone = piece.slot});
            puppet.wear(piece.slot, piece.picture.name, piece.picture);
            if (piece.otherPose) puppet.wear(piece.slot, piece.otherPose->name, *piece.otherPose);
        }
    }
    const std::string moves = recipe.value("moves", "hop");
    for (const FloatAnimation& each : animationsOf(id)) {
        Animation& animation = puppet.skeleton.animation(each.name);
        for (const auto& [view, drawn] : views) {
            // Counts all pieces of the view in drawing order, the wagon too, so it is not the
            // number in a guest's slot.
            int number = 0;
            for (const Piece& piece : drawn.pieces()) {
                if (view == each.view)
                    animate(animation, piece, each.level, number++, moves);
                else
                    animation.slots[piece.slot].attachment = {{0, std::nullopt}};
            }
        }
    }
    return puppet;
}

json readFloats(const Art& art) { return readRecipe(art.recipes / "parade" / "floats.json"); }

}  // namespace

std::map<std::string, Puppet> floatPuppets(const Art& art) {
    const json files = readRecipe(art.data / "floats.json");
    const json floats = readFloats(art);
    std::map<std::string, Puppet> puppets;
    for (const auto& [id, recipe] : floats.items()) {
        // The lambda's copy of the recipe lives only until puppetOf() has returned, which is
        // enough because the pictures hold copies of their own. An id missing from the data file
        // makes at() throw; if two ids name the same file, emplace() keeps the first puppet.
        puppets.emplace(files.at(id).at("skeleton"),
                        naming(id, [&, id = id, recipe = recipe] { return puppetOf(id, recipe); }));
    }
    return puppets;
}

std::vector<Sheet> floatSheets(const Art& art) {
    // The skeletons are posed as in the game, so that a sheet shows their faults.
    const auto draw = [art](const std::string& heading) {
        return [art, heading](Pen& pen) {
            pen.rect(0, 0, 2000, 1500).fill(road);
            std::map<std::string, Puppet> puppets = floatPuppets(art);
            std::map<std::string, Picture> pictures;
            for (const Picture& picture : dressPuppets(puppets)) pictures.emplace(picture.name, picture);
            int place = 0;
            for (const auto& [file, puppet] : puppets) {
                const SkeletonView view(puppet.skeleton.toJson(),
                                        [&](const std::string& name) { return pictures.at(name); });
                // Four floats to a row, with their levels 160 apart; six rows fit, the last at 170
                // + 5 * 245 = 1395.
                const double x = place % 4 * 500, y = 170 + place / 4 * 245;
                for (int level = 1; level <= levels; ++level) {
                    const std::string animation = "level_" + std::to_string(level) + "_idle" + heading;
                    pen.at(x + 85 + (level - 1) * 160, y, 0.5, 0,
                           [&] { view.draw(pen, animation, "default", 0.3 * level); });
                }
                pen.text(file, x + 20, y + 65, 14, snow, Align::left);
                ++place;
            }
        };
    };
    return {{"floats", 2000, 1500, draw("_135")}, {"floats leaving", 2000, 1500, draw("_45")}};
}

}  // namespace atelier
