#include "atelier/effects/Effects.h"

#include "atelier/bake/Atlas.h"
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

/// Soft light for behind or over something: the effect gives it its colour and its size.
void light(Pen& pen) {
    constexpr int rings = 24;
    for (int ring = 1; ring <= rings; ++ring) pen.disc(0, 0, reach * ring / rings).fill(fade(snow, 0.075));
}

/// Beams that grow paler and broader on their way out.
void rays(Pen& pen) {
    constexpr int beams = 12, steps = 12;
    for (int step = 1; step <= steps; ++step) {
        const double length = reach * step / steps;
        for (int beam = 0; beam < beams; ++beam) {
            const double width = beam % 2 ? 4 : 7;
            pen.at(0, 0, 1, beam * 360.0 / beams, [&] {
                pen.poly({{0, 0}, {-width * length / reach, -length}, {width * length / reach, -length}})
                    .fill(fade(snow, 0.13));
            });
        }
    }
}

struct Flying {
    std::string_view name;
    void (*draw)(Pen&);
};

constexpr Flying flyingEffects[] = {
    {"coin", [](Pen& pen) { findIcon("coin")(pen); }},
    {"gem", [](Pen& pen) { findIcon("gem")(pen); }},
    {"bolt", [](Pen& pen) { findIcon("bolt")(pen); }},
    {"heart", [](Pen& pen) { findIcon("heart")(pen); }},
    {"confetti", confettiPaper},
    {"dust", dustPuff},
    {"spark", spark},
    {"light", light},
    {"rays", rays},
    {"hat", [](Pen& pen) { findIcon("hat")(pen); }},
    {"balloon_coral", [](Pen& pen) { findIcon("balloon")(pen); }},
    {"balloon_teal", [](Pen& pen) { findIcon("balloon:teal")(pen); }},
    {"balloon_sun", [](Pen& pen) { findIcon("balloon:sun")(pen); }},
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
