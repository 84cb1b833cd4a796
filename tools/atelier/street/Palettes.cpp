#include "atelier/street/Palettes.h"

#include "atelier/bake/Image.h"
#include "atelier/draw/Palette.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier {
namespace {

constexpr int kHues = 128, kShades = 64;

/// A row of the recipe: degrees by which the hue turns, and a factor for the map's second quality.
using Row = std::array<double, 2>;

struct Hsv {
    double hue, saturation, value;  // 0 to 1
};

Colour toColour(Hsv c) {
    const auto channel = [&](double offset) {
        const double k = std::fmod(offset + c.hue * 6, 6.0);
        return c.value * (1 - c.saturation * std::clamp(std::min(k, 4 - k), 0.0, 1.0));
    };
    return {channel(5), channel(3), channel(1)};
}

/// How much a hue gives way to repainting: leaves stay green on every house.
double willingness(double hue) {
    constexpr double from = 70 / 360.0, to = 150 / 360.0, soft = 14 / 360.0;
    const double outside = std::max(from - hue, hue - to);
    return std::clamp(outside / soft + 1, 0.0, 1.0);
}

/// Hue runs to the right; downwards runs 1 minus what the map does not keep of the picture.
using Repaint = Colour (*)(double hue, double shade, Row row);

Colour repaintKeepingValue(double hue, double saturation, Row row) {
    const double will = willingness(hue);
    const double turned = hue + row[0] / 360 * will + 1;
    return toColour(
        {turned - std::floor(turned), std::clamp(saturation * (1 + (row[1] - 1) * will), 0.0, 1.0), 1});
}

Colour repaintKeepingSaturation(double hue, double value, Row row) {
    const double will = willingness(hue);
    const double turned = hue + row[0] / 360 * will + 1;
    // Dark lines and bright trim stay as they are; what lies between gets lighter or deeper.
    const double changed = std::pow(value, 1 + (1 / row[1] - 1) * will);
    return toColour({turned - std::floor(turned), 1, std::clamp(changed, 0.0, 1.0)});
}

Image paletteOf(Repaint repaint, Row row) {
    Image image(kHues, kShades);
    const auto byte = [](double channel) {
        return static_cast<uint32_t>(std::lround(std::clamp(channel, 0.0, 1.0) * 255));
    };
    for (int y = 0; y < kShades; ++y) {
        for (int x = 0; x < kHues; ++x) {
            const Colour c = repaint((x + 0.5) / kHues, 1 - (y + 0.5) / kShades, row);
            image.row(y)[x] = 0xFF000000u | byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
        }
    }
    return image;
}

struct Family {
    const char* name;
    Repaint repaint;
};
constexpr Family kFamilies[] = {{"lightness", repaintKeepingValue}, {"saturation", repaintKeepingSaturation}};

std::vector<Row> readRows(const Art& art, const char* family) {
    return nlohmann::json::parse(readWhole(art.recipes / "palettes.json")).at(family).get<std::vector<Row>>();
}

}  // namespace

void bakePalettes(BundleWriter& bundle, const Art& art) {
    for (const Family& family : kFamilies) {
        int number = 0;
        for (const Row row : readRows(art, family.name)) {
            const std::string file = "palettes/structures/" + std::string(family.name) + "/map" +
                                     std::to_string(++number) + ".png";
            bundle.write(file, encodePng(paletteOf(family.repaint, row)));
        }
    }
}

void drawPalettesSheet(Pen& pen, const Art& art) {
    // How each palette paints the colours that walls, roofs and cars have.
    const Hsv samples[] = {{0.024, 0.63, 1},  {0.12, 0.8, 1},  {0.49, 0.88, 0.69}, {0.6, 0.76, 0.88},
                           {0.74, 0.61, 0.8}, {0.93, 0.45, 1}, {0.3, 0.5, 0.65}};
    double y = 20;
    for (const Family& family : kFamilies) {
        int number = 0;
        for (const Row row : readRows(art, family.name)) {
            const bool keepsValue = family.repaint == repaintKeepingValue;
            const double x = 20 + number % 13 * 120;
            pen.text(std::to_string(++number), x + 8, y + 10, 14, ink, Align::left);
            int i = 0;
            for (const Hsv sample : samples) {
                const Colour map =
                    family.repaint(sample.hue, keepsValue ? sample.saturation : sample.value, row);
                // The picture keeps its own value here, and its own saturation there.
                const Colour painted =
                    keepsValue ? Colour{map.r * sample.value, map.g * sample.value, map.b * sample.value}
                               : mix(Colour{1, 1, 1}, map, sample.saturation);
                pen.rect(x + i++ * 15, y + 22, 15, 60).fill(painted);
            }
            if (number % 13 == 0) y += 100;
        }
        y += 120;
    }
}

}  // namespace atelier
