#include "atelier/street/Palettes.h"

#include "atelier/bake/Image.h"
#include "atelier/draw/Palette.h"
#include "atelier/recipes/readRecipe.h"
#include "atelier/town/building/Building.h"

#include <cairo.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier {
namespace {

constexpr int hues = 128, shades = 64;

/// A row of the recipe: degrees on the wheel of house colours, and how strong the new colours are.
using Row = std::array<double, 2>;

struct Hsv {
    double hue, saturation, value;  // 0 to 1
};

Hsv toHsv(Colour c) {
    const double value = std::max({c.r, c.g, c.b}), chroma = value - std::min({c.r, c.g, c.b});
    if (chroma <= 0) return {0, 0, value};
    const double sixth = value == c.r   ? (c.g - c.b) / chroma + 6
                         : value == c.g ? (c.b - c.r) / chroma + 2
                                        : (c.r - c.g) / chroma + 4;
    return {std::fmod(sixth / 6, 1.0), chroma / value, value};
}

Colour toColour(Hsv c) {
    const auto channel = [&](double offset) {
        const double k = std::fmod(offset + c.hue * 6, 6.0);
        return c.value * (1 - c.saturation * std::clamp(std::min(k, 4 - k), 0.0, 1.0));
    };
    return {channel(5), channel(3), channel(1)};
}

// Houses turn from one of these into another instead of through the whole rainbow, whose greens and violets
// glare. Green is left out: a green house would be lost on its lawn. The hues lie well apart, so that the lit
// and the dark side of a roof turn into one colour.
constexpr Colour houseColours[] = {coral, sun, teal, blue, grape, pink};
constexpr int houseColourCount = std::size(houseColours);

/// Where a hue lies on the wheel, counted in house colours.
double placeOnWheel(double hue) {
    const auto ahead = [&](int colour) {  // how far the hue lies behind that colour
        const double way = hue - toHsv(houseColours[colour % houseColourCount]).hue;
        return way - std::floor(way);
    };
    int last = 0;
    for (int i = 1; i < houseColourCount; ++i) {
        if (ahead(i) < ahead(last)) last = i;
    }
    const double toNext = 1 - ahead(last + 1);
    return last + ahead(last) / (ahead(last) + toNext);
}

Hsv houseColourAt(double place) {
    const int first = static_cast<int>(place);
    return toHsv(mix(houseColours[first % houseColourCount], houseColours[(first + 1) % houseColourCount],
                     place - first));
}

struct Turn {
    Hsv from, to;
};

Turn turned(double hue, double degrees) {
    const double place = placeOnWheel(hue);
    return {houseColourAt(place), houseColourAt(place + degrees / 360 * houseColourCount)};
}

/// 1 within the range, falling to 0 over a soft edge.
double within(double value, double from, double to, double soft) {
    return std::clamp(1 - std::max(from - value, value - to) / soft, 0.0, 1.0);
}

/// Leaves stay green on every house.
double isLeaf(double hue) { return within(hue * 360, 70, 150, 14); }

/// Hue runs to the right; downwards runs 1 minus what the map does not keep of the picture.
using Repaint = Colour (*)(double hue, double shade, Row row);

Colour repaintKeepingValue(double hue, double saturation, Row row) {
    const auto [from, to] = turned(hue, row[0]);
    // A colour that is meant to be deep would glare where the picture is light, so it gets paler there.
    const double light = std::min(1.0, to.value / from.value);
    const double strength = saturation / from.saturation * to.saturation * light * light * row[1];
    // Frames, panes and paving are pale; they belong to every house.
    const double isPaving = within(hue * 360, 33, 46, 4) * within(saturation, 0, 0.36, 0.1);
    const double kept = std::max({isLeaf(hue), isPaving, within(saturation, 0, 0.2, 0.12)});
    return mix(toColour({to.hue, std::clamp(strength, 0.0, 1.0), 1}), toColour({hue, saturation, 1}), kept);
}

Colour repaintKeepingSaturation(double hue, double value, Row row) {
    const auto [from, to] = turned(hue, row[0]);
    // Dark lines and bright trim stay almost as they are; what lies between gets lighter or deeper.
    const double shade = 1 - 0.3 * std::max(0.0, 1 - to.value / from.value);
    const double changed = shade * std::pow(value, 1 / row[1]);
    return mix(toColour({to.hue, 1, std::clamp(changed, 0.0, 1.0)}), toColour({hue, 1, value}), isLeaf(hue));
}

uint32_t pixelOf(Colour c) {
    const auto byte = [](double channel) {
        return static_cast<uint32_t>(std::lround(std::clamp(channel, 0.0, 1.0) * 255));
    };
    return 0xFF000000u | byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
}

Image paletteOf(Repaint repaint, Row row) {
    Image image(hues, shades);
    for (int y = 0; y < shades; ++y) {
        for (int x = 0; x < hues; ++x) {
            image.row(y)[x] = pixelOf(repaint((x + 0.5) / hues, 1 - (y + 0.5) / shades, row));
        }
    }
    return image;
}

struct Family {
    const char* name;
    Repaint repaint;
};
constexpr Family families[] = {{"lightness", repaintKeepingValue}, {"saturation", repaintKeepingSaturation}};

/// What the game's shader makes of a picture with that palette.
Image repainted(Image picture, const Family& family, Row row) {
    const bool keepsValue = family.repaint == repaintKeepingValue;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            uint32_t& pixel = picture.row(y)[x];
            const Hsv old = toHsv(hex(pixel));
            Hsv painted = toHsv(family.repaint(old.hue, keepsValue ? old.saturation : old.value, row));
            (keepsValue ? painted.value : painted.saturation) = keepsValue ? old.value : old.saturation;
            pixel = (pixel & 0xFF000000u) | (pixelOf(toColour(painted)) & 0xFFFFFF);
        }
    }
    return picture;
}

void drawImage(Pen& pen, Image image, Point corner) {
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(image.row(0)), CAIRO_FORMAT_ARGB32, image.width(), image.height(),
        image.width() * 4);
    cairo_set_source_surface(pen.context(), surface, corner.x, corner.y);
    cairo_paint(pen.context());
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
}

/// Houses whose walls and roofs show most hues.
void drawExampleStreet(Pen& pen) {
    pen.rect(0, 0, 228, 130).fill(grass);
    const BuildingRecipe gable{.storeys = 2, .wall = peach, .second = cream, .top = blue, .accent = teal};
    const BuildingRecipe hip{
        .storeys = 2, .roof = RoofShape::hip, .wall = sun, .second = cream, .top = coral, .accent = blue};
    const BuildingRecipe tower{.storeys = 3,
                               .form = Form::drum,
                               .roof = RoofShape::dome,
                               .wall = lilac,
                               .second = cream,
                               .top = teal,
                               .accent = magenta};
    double x = 42;
    for (const BuildingRecipe& recipe : {gable, hip, tower}) {
        pen.at(x, 92, 0.2, 0, [&] { drawWholeBuilding(pen, recipe, 2); });
        x += 72;
    }
}

std::vector<Row> readRows(const Art& art, const char* family) {
    return readRecipe(art.recipes / "palettes.json").at(family).get<std::vector<Row>>();
}

}  // namespace

void bakePalettes(BundleWriter& bundle, const Art& art) {
    for (const Family& family : families) {
        int number = 0;
        for (const Row row : readRows(art, family.name)) {
            const std::string file = "palettes/structures/" + std::string(family.name) + "/map" +
                                     std::to_string(++number) + ".png";
            bundle.write(file, encodePng(paletteOf(family.repaint, row)));
        }
    }
}

void drawPalettesSheet(Pen& pen, const Art& art) {
    constexpr int columns = 7;
    constexpr double width = 228, height = 130;
    const Image street = render({"street", {0, 0, width, height}, drawExampleStreet}, 1);
    pen.rect(0, 0, columns * width, 10 * height).fill(grass);
    int place = 0;
    for (const Family& family : families) {
        int number = 0;
        for (const Row row : readRows(art, family.name)) {
            const Point corner{place % columns * width, place / columns * height};
            drawImage(pen, repainted(street, family, row), corner);
            pen.text(family.name + (" " + std::to_string(++number)), corner.x + 8, corner.y + 12, 12, ink,
                     Align::left);
            ++place;
        }
    }
}

}  // namespace atelier
