#include "atelier/street/Residents.h"

#include "atelier/bake/Atlas.h"
#include "atelier/people/Passer.h"
#include "atelier/people/cast.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/street/FrameAnimations.h"

#include <nlohmann/json.hpp>

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace atelier {
namespace {

using people::Figure;
using people::Walk;
using enum people::Layer;
using people::clothBase, people::denim, people::hairBase;

constexpr int steps = 8, feetTogether = 4;
constexpr double secondsPerStep = 0.09;
constexpr const char* walkPicture = "peeps/citizens/walk_${part}_${index}.png";
constexpr const char* awayTexture = "peeps/citizens/away_${part}_${index}.png";
constexpr const char* wavePicture = "peeps/citizens/wave_${part}_${index}.png";
constexpr int waves = 2;
constexpr double secondsPerWave = 0.16;

// The game draws the picture at 75 x 85 times 2, its middle on the ground: people fill the upper half.
const Rect room = centredRect(150, 170);

/// One layer of somebody. The game lays several over each other and tints each like the part of the player's
/// figure that it shows, so all are painted in that figure's first colours.
struct Garment {
    Figure figure{
        .hairColour = hairBase, .topColour = clothBase, .bottomColour = clothBase, .shoeColour = denim};
    unsigned layers = bodyLayer, features = 0;
    std::optional<double> trouser{};  // the leg's share that it covers, when not as the piece does

    [[nodiscard]] people::Character wearer() const {
        people::Character who = dressed(figure, features);
        who.trouser = trouser.value_or(who.trouser);
        who.costume.behindBody = {};  // wings are for players
        return who;
    }
};

Garment body(unsigned features = 0) {
    Garment garment{.features = features};
    garment.figure.skin = 2;  // the shade that the game starts from
    return garment;
}
Garment hair(int piece) {
    Garment garment{.layers = hairLayer};
    garment.figure.hair = piece;
    return garment;
}
Garment top(int piece) {
    Garment garment{.layers = topLayer};
    garment.figure.top = piece;
    return garment;
}
Garment legs(int piece, std::optional<double> trouser = {}) {
    Garment garment{.layers = legsLayer, .trouser = trouser};
    garment.figure.bottom = piece;
    return garment;
}
Garment hat(int piece) {
    Garment garment{.layers = hatLayer};
    garment.figure.hat = piece;
    return garment;
}

constexpr int wizardsHat = 18;  // one of those that only players wear

/// The street's clothes in the pieces of the player's figure. Some stand for many that players can wear (see
/// `part_map` in data/residents.json): those show the best known of them.
const std::map<std::string, Garment>& garments() {
    static const std::map<std::string, Garment> all = {
        {"body_01", body()},
        {"body_03", body(people::freckles | people::lashes)},
        {"hair_01", hair(people::longHair)},
        {"hair_02", hair(people::curls)},  // the first mayor's
        {"hair_03", hair(people::sideWave)},
        {"hair_04", hair(people::ponytail)},
        {"shirt_01", top(people::tankTop)},
        {"shirt_02", top(people::shirt)},
        {"shirt_03", top(people::tunic)},
        {"shirt_04", top(people::striped)},
        {"shirt_05", top(people::quilted)},
        {"shirt_06", top(people::hoodie)},
        {"shirt_07", top(people::raincoat)},
        {"shirt_08", top(people::poncho)},
        {"shirt_09", top(people::bandJacket)},  // the first mayor's
        {"shirt_10", top(people::butterfly)},
        {"pants_01", legs(people::flares)},
        {"pants_02", legs(people::shorts)},
        {"pants_03", legs(people::longSkirt)},
        {"pants_04", legs(people::turnedUp)},
        {"pants_05", legs(people::skirt)},
        {"pants_06", legs(people::trousers, 0.66)},
        {"pants_07", legs(people::trousers)},  // the first mayor's
        {"pants_08", legs(people::dungarees)},
        {"pants_09", legs(people::skirt, 0.9)},
        {"pants_10", legs(people::dungarees, 0.5)},
        {"hat_01", hat(people::topHat)},  // the first mayor's
        {"hat_02", hat(people::cap)},
        {"hat_03", hat(people::beret)},
        {"hat_04", hat(people::sunHat)},
        {"hat_05", hat(people::crown)},
        {"hat_06", hat(people::helmet)},
        {"hat_07", hat(wizardsHat)},
        {"hat_08", hat(people::partyCone)},
        {"hat_09", hat(people::bandHat)},
        {"hat_10", hat(people::bobbleHat)},
    };
    return all;
}

/// Under the feet. It lies straight below, since half of the pictures are mirrored, and has no hue that a
/// tint of the skin could turn.
void layShadow(Pen& pen) {
    for (const double reach : {1.0, 0.78, 0.56})
        pen.oval(0, 1, 21 * reach, 9 * reach).fill(fade(hex(0x39333C), 0.17));
}

void addFrames(std::vector<Picture>& pictures, const std::string& part, const Garment& garment) {
    const auto add = [&](const char* texture, int frame, const Walk& walk) {
        pictures.push_back({frameName(texture, part, frame), room, [=](Pen& pen) {
                                if (garment.layers == bodyLayer) layShadow(pen);
                                people::Brush brush(pen);
                                drawPasserLayers(brush, garment.wearer(), walk, garment.layers);
                            }});
    };
    for (int frame = 1; frame <= steps; ++frame) {
        const double stride = (frame - 0.5) / steps;
        add(walkPicture, frame, {.stride = stride});
        add(awayTexture, frame, {.isAway = true, .stride = stride});
    }
    for (int frame = 1; frame <= waves; ++frame)
        add(wavePicture, frame, {.arms = Walk::Arms::waving, .wave = frame == 1 ? -1.0 : 1.0});
}

}  // namespace

void bakeResidents(BundleWriter& bundle, const Art& art) {
    const auto residents = readRecipe(art.data / "residents.json");
    std::vector<Picture> pictures;
    for (const auto& [kind, parts] : residents.at("parts").items()) {
        for (const std::string part : parts) addFrames(pictures, part, garments().at(part));
    }
    bakeAtlas(bundle, "peeps/peep.atlas", AtlasFormat::frames, pictures);

    std::vector<FrameCycle> cycles;
    const auto addDirection = [&](int direction, const char* texture, bool isMirrored) {
        cycles.push_back({"walk", direction, texture, steps, secondsPerStep, isMirrored});
        cycles.push_back({"stand", direction, texture, feetTogether, 1, isMirrored, false, feetTogether});
    };
    addDirection(124, walkPicture, false);
    addDirection(236, walkPicture, true);
    addDirection(56, awayTexture, false);
    addDirection(304, awayTexture, true);
    cycles.push_back({"wave", 180, wavePicture, waves, secondsPerWave});  // whoever waves looks at us
    bundle.write("peeps/citizens/peep.json", frameAnimationsJson(cycles));
}

namespace {

struct Worn {
    std::string part;
    Colour wanted{};  // of what is painted in the first colour of its kind
};

// Laid together from layers, each tinted by itself, as the game does it.
void drawLayered(Pen& pen, const std::vector<Worn>& outfit, const Walk& walk) {
    using namespace people;
    layShadow(pen);
    for (const auto& [part, wanted] : outfit) {
        const Garment& garment = garments().at(part);
        const Colour painted = garment.layers == bodyLayer   ? skinBase
                               : garment.layers == hairLayer ? hairBase
                                                             : clothBase;
        pen.faded(1, [&] {  // on a picture of its own
            Brush brush(pen);
            brush.tinted(garment.layers == hatLayer ? Tint{} : tintBetween(painted, wanted),
                         [&] { drawPasserLayers(brush, garment.wearer(), walk, garment.layers); });
        });
    }
}

}  // namespace

void drawResidentsSheet(Pen& pen) {
    constexpr int columns = 16, rows = 7;
    constexpr std::array cloths{coral, sun, teal, magenta, sky, leaf, grape, tangerine, cherry};
    pen.rect(0, 0, 1600, 1060).fill(grass);
    const auto named = [](const char* kind, int number) {
        return std::string(kind) + (number < 10 ? "0" : "") + std::to_string(number);
    };
    for (int i = 0; i < columns * rows; ++i) {
        std::vector<Worn> outfit = {
            {i % 3 ? "body_01" : "body_03", people::skins[static_cast<size_t>(i % 5)]},
            {named("pants_", 1 + i % 10), i % 2 ? blue : people::denim},
            {named("shirt_", 1 + (i + i / 10) % 10), cloths[static_cast<size_t>(i) % cloths.size()]},
            {named("hair_", 1 + i % 4), i % 3 ? people::brown : people::black}};
        if (i / columns == 1) outfit.push_back({named("hat_", 1 + i % 10)});
        if (i / columns == 0)  // the first mayor
            outfit = {{"body_01", people::skins[1]},
                      {"pants_07", grape},
                      {"shirt_09", grape},
                      {"hair_02", people::brown},
                      {"hat_01"}};
        const Walk walk{.isAway = i % 8 > 5,
                        .stride = (i % 8 + 0.5) / 8,
                        .arms = i % 16 == 15 ? Walk::Arms::waving : Walk::Arms::swinging};
        pen.at(60 + i % columns * 98, 130 + i / columns * 145, 1.5, 0,
               [&] { drawLayered(pen, outfit, walk); });
    }
}

}  // namespace atelier
