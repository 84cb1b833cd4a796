#include "atelier/street/Residents.h"

#include "atelier/bake/Atlas.h"
#include "atelier/people/Passer.h"
#include "atelier/people/cast.h"
#include "atelier/street/FrameAnimations.h"

#include <nlohmann/json.hpp>

#include <map>
#include <optional>
#include <set>

namespace atelier {
namespace {

using people::Figure;
using people::Walk;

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
    Figure figure;
    people::Layer layer;
};

Garment garmentOf(const std::string& part) {
    using namespace people;
    const size_t gap = part.rfind('_');
    const std::string kind = part.substr(0, gap);
    const int number = std::stoi(part.substr(gap + 1));
    Figure figure{
        .hairColour = hairBase, .topColour = clothBase, .bottomColour = clothBase, .shoeColour = denim};
    if (kind == "hair") return figure.hair = number, Garment{figure, hairLayer};
    if (kind == "shirt") {
        figure.top = number;
        // Its gold would turn with the cloth. A sash hides it.
        if (number == bandJacket) figure.scarf = mayorsSash;
        return {figure, topLayer};
    }
    if (kind == "pants") return figure.bottom = number, Garment{figure, legsLayer};
    if (kind == "hat") return figure.hat = number, Garment{figure, hatLayer};
    if (kind == "scarf") return figure.scarf = number, Garment{figure, scarfLayer};
    figure.skin = 2;  // the shade that the game starts from
    return {figure, bodyLayer};
}

/// Under the feet. It lies straight below, since half of the pictures are mirrored, and has no hue that a
/// tint of the skin could turn.
void layShadow(Pen& pen) {
    for (const double reach : {1.0, 0.78, 0.56})
        pen.oval(0, 1, 21 * reach, 9 * reach).fill(fade(hex(0x39333C), 0.17));
}

void addFrames(std::vector<Picture>& pictures, const std::string& part,
               const std::optional<Garment>& garment) {
    const auto add = [&](const char* texture, int frame, const Walk& walk) {
        pictures.push_back({frameName(texture, part, frame), room, [=](Pen& pen) {
                                if (!garment) return;
                                if (garment->layer == people::bodyLayer) layShadow(pen);
                                people::Brush brush(pen);
                                drawPasserLayer(brush, people::dressed(garment->figure), walk, garment->layer);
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
    const auto residents = nlohmann::json::parse(readWhole(art.data / "residents.json"));
    std::vector<Picture> pictures;
    for (const auto& [kind, parts] : residents.at("parts").items()) {
        for (const std::string part : parts) addFrames(pictures, part, garmentOf(part));
    }
    addFrames(pictures, "no_hat", std::nullopt);  // worn by friends without one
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

// Laid together from layers, each tinted by itself, as the game does it.
void drawLayered(Pen& pen, const Figure& figure, const Walk& walk) {
    using namespace people;
    const auto lay = [&](const std::string& part, Colour painted, Colour wanted) {
        const Garment garment = garmentOf(part);
        pen.faded(1, [&] {  // on a picture of its own
            Brush brush(pen);
            brush.tinted(tintBetween(painted, wanted),
                         [&] { drawPasserLayer(brush, dressed(garment.figure), walk, garment.layer); });
        });
    };
    const auto named = [](const char* kind, int number) {
        return std::string(kind) + std::to_string(number);
    };
    layShadow(pen);
    lay("body_1", skinBase, skins[static_cast<size_t>(figure.skin)]);
    lay(named("pants_", figure.bottom), clothBase, figure.bottomColour);
    lay(named("shirt_", figure.top), clothBase, figure.topColour);
    if (figure.scarf) lay(named("scarf_", figure.scarf), ink, ink);
    lay(named("hair_", figure.hair), hairBase, figure.hairColour);
    if (figure.hat) lay(named("hat_", figure.hat), ink, ink);
}

}  // namespace

void drawResidentsSheet(Pen& pen) {
    constexpr int columns = 16, rows = 6;
    pen.rect(0, 0, 1600, 1060).fill(grass);
    for (int i = 0; i < columns; ++i) {
        const Figure figure = i % 4 ? people::passerBy(static_cast<unsigned>(i)) : people::mayorsFigure();
        pen.at(60 + i * 98, 1010, 1.5, 0,
               [&] { drawLayered(pen, figure, {.isAway = i % 8 > 5, .stride = (i % 8 + 0.5) / 8}); });
    }
    for (int i = 0; i < columns * rows; ++i) {
        Figure figure = people::passerBy(static_cast<unsigned>(i));
        if (i % 3 == 0) figure.hat = 1 + i / 3 % 12;
        const Walk walk{.isAway = i / columns % 2 == 1,
                        .stride = i / columns < 2 ? (i % 8 + 0.5) / 8 : 0,
                        .arms = i / columns < 4 ? Walk::Arms::swinging
                                : i % 2         ? Walk::Arms::up
                                                : Walk::Arms::waving};
        pen.at(60 + i % columns * 98, 130 + i / columns * 145, 1.5, 0,
               [&] { people::drawPasser(pen, people::dressed(figure), walk); });
    }
}

}  // namespace atelier
