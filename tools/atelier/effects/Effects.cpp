#include "atelier/effects/Effects.h"

#include "atelier/bake/Atlas.h"
#include "atelier/effects/Placing.h"
#include "atelier/ui/Icon.h"

#include <string_view>

namespace atelier {
namespace {

constexpr double reach = 50;  // half of a picture's side, in units

/// White paper: the effect gives each piece a colour of its own. Its fold is a paler shade, never grey, which
/// would make dirt of the brightest colour.
void confettiPaper(Pen& pen) {
    pen.at(0, 0, 1, 20, [&] {
        pen.rect(-32, -19, 64, 38, 7).fill(hex(0xFFFFFF));
        pen.poly({{-32, 19}, {32, 4}, {32, 19}}, 4).fill(hex(0xDDDDDD));
    });
}

void dustPuff(Pen& pen) {
    const Colour cloud = mix(sand, snow, 0.5);
    pen.disc(-16, 8, 26).disc(16, 10, 24).disc(2, -12, 28).fill(dark(cloud));
    pen.disc(-17, 4, 23).disc(14, 6, 21).disc(0, -15, 24).fill(cloud);
}

void spark(Pen& pen) { pen.star(0, 0, 48, 12, 4, 3).fill(snow); }

struct Flying {
    std::string_view name;
    void (*draw)(Pen&);
};

constexpr Flying flyingEffects[] = {
    {"coin", [](Pen& pen) { findIcon("coin")(pen); }},
    {"gem", [](Pen& pen) { findIcon("gem")(pen); }},
    {"bolt", [](Pen& pen) { findIcon("bolt")(pen); }},
    {"star", [](Pen& pen) { findIcon("star")(pen); }},
    {"heart", [](Pen& pen) { findIcon("heart")(pen); }},
    {"confetti", confettiPaper},
    {"dust", dustPuff},
    {"spark", spark},
};

}  // namespace

std::vector<Job> effectJobs(const Art& art) {
    const std::filesystem::path folder = art.recipes / "particles";
    const auto bakeFiles = [folder](BundleWriter& bundle) {
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            bundle.write("particles/" + entry.path().filename().string(), readWhole(entry.path()));
        }
    };
    const auto bakePictures = [](BundleWriter& bundle) {
        for (const Flying& flying : flyingEffects) {
            const std::string name = "particles/" + std::string(flying.name) + ".png";
            bakePicture(bundle, {name, {-reach, -reach, 2 * reach, 2 * reach}, flying.draw});
        }
        for (const Picture& picture : placingPictures()) bakePicture(bundle, picture);
    };
    return {{.name = "particle effects", .inputs = {folder}, .bake = bakeFiles},
            {.name = "particle pictures", .bake = bakePictures}};
}

std::vector<Sheet> effectSheets(const Art&) {
    const auto draw = [](Pen& pen) {
        double x = reach;
        for (const Flying& flying : flyingEffects) {
            pen.at({x, reach}, [&] { flying.draw(pen); });
            x += 2 * reach;
        }
    };
    return {{.name = "particles",
             .width = std::size(flyingEffects) * 2 * reach,
             .height = 2 * reach,
             .draw = draw}};
}

}  // namespace atelier
