#include "atelier/street/Residents.h"

#include "atelier/bake/Atlas.h"
#include "atelier/draw/Person.h"
#include "atelier/street/FrameAnimations.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <map>

namespace atelier {
namespace {

constexpr int steps = 8, feetTogether = 4;
constexpr double secondsPerStep = 0.09;
constexpr const char* walkPicture = "peeps/citizens/walk_${part}_${index}.png";
constexpr const char* awayTexture = "peeps/citizens/away_${part}_${index}.png";

// The game draws the picture at 75 x 85 times 2, its middle on the ground: people fill the upper half.
const Rect room = centredRect(150, 170);
constexpr double scale = 1.12;

using DrawPart = std::function<void(Pen&, const Pose&)>;

int numberOf(const std::string& part) { return std::stoi(part.substr(part.rfind('_') + 1)); }

/// The game turns the hues of these colours; they match the shifts in data/residents.json.
DrawPart drawingOf(const std::string& kind, const std::string& part) {
    const int number = numberOf(part);
    if (kind == "body") return [](Pen& pen, const Pose& pose) { drawBody(pen, peach, pose); };
    if (kind == "pants") return [number](Pen& pen, const Pose& pose) { drawPants(pen, number, blue, pose); };
    if (kind == "shirt") return [number](Pen& pen, const Pose& pose) { drawShirt(pen, number, coral, pose); };
    if (kind == "hair")
        return [number](Pen& pen, const Pose& pose) { drawHair(pen, number, mix(wood, ink, 0.2), pose); };
    return [number](Pen& pen, const Pose& pose) { drawHat(pen, number, cherry, pose); };
}

void addFrames(std::vector<Picture>& pictures, const std::string& part, const DrawPart& draw) {
    for (const bool isAway : {false, true}) {
        for (int frame = 1; frame <= steps; ++frame) {
            const Pose pose{.isAway = isAway, .stride = (frame - 0.5) / steps};
            pictures.push_back(
                {frameName(isAway ? awayTexture : walkPicture, part, frame), room, [=](Pen& pen) {
                     if (!draw) return;
                     pen.at(0, 0, scale, 0, [&] {
                         pen.outlined(
                             1.3, [&] { draw(pen, pose); }, fade(ink, 0.6), 75);
                     });
                 }});
        }
    }
}

}  // namespace

void bakeResidents(BundleWriter& bundle, const Art& art) {
    const auto residents = nlohmann::json::parse(readWhole(art.data / "residents.json"));
    std::vector<Picture> pictures;
    for (const auto& [kind, parts] : residents.at("parts").items()) {
        for (const std::string part : parts) addFrames(pictures, part, drawingOf(kind, part));
    }
    addFrames(pictures, "no_hat", nullptr);  // worn by friends without one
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
    bundle.write("peeps/citizens/peep.json", frameAnimationsJson(cycles));
}

void drawResidentsSheet(Pen& pen) {
    constexpr int columns = 16, rows = 6;
    pen.rect(0, 0, 1600, 900).fill(grass);
    for (int i = 0; i < columns * rows; ++i) {
        Outfit outfit = passerBy(static_cast<unsigned>(i));
        if (i % 3 == 0) outfit.hatKind = 1 + i / 3 % hatCount;
        const Pose pose{.isAway = i / columns % 2 == 1,
                        .stride = i / columns < 2 ? (i % 8 + 0.5) / 8 : 0,
                        .arms = i / columns < 4 ? Pose::Arms::swinging
                                : i % 2         ? Pose::Arms::up
                                                : Pose::Arms::waving};
        pen.at(60 + i % columns * 98, 130 + i / columns * 145, 1.5, 0,
               [&] { drawPerson(pen, outfit, pose); });
    }
}

}  // namespace atelier
