#include "atelier/ui/scenery.h"

#include "atelier/people/cast.h"
#include "atelier/stories/things.h"
#include "atelier/ui/Icon.h"
#include "atelier/ui/decoration.h"
#include "atelier/ui/people.h"

#include <cairo.h>

#include <cmath>
#include <string>

namespace atelier {

namespace {

enum class Roof { gable, steps, dome };

// A house of the street, seen from the front.
struct TownHouse {
    Colour wall, roof;
    Roof shape;
    bool isGrey;  // where nobody has fun
};

void drawRoof(Pen& p, Point corner, double width, double top, Colour colour, Roof shape) {
    const double x = corner.x, middle = x + width / 2;
    if (shape == Roof::gable)
        p.poly({{x - 7, top + 6}, {middle, top - width * 0.55}, {x + width + 7, top + 6}}, 5);
    if (shape == Roof::dome) p.oval(middle, top + 4, width * 0.46, width * 0.5);
    if (shape == Roof::steps) {
        const double tower = width * 0.2;
        p.poly({{x + 4, top + 6},
                {x + 4, top - 16},
                {middle - tower, top - 16},
                {middle - tower, top - 36},
                {middle + tower, top - 36},
                {middle + tower, top - 16},
                {x + width - 4, top - 16},
                {x + width - 4, top + 6}},
               3);
    }
    p.solid(colour, 3, 5);
}

// The place is its lower left corner.
void drawTownHouse(Pen& p, Point corner, double width, double height, const TownHouse& house) {
    const auto tone = [&](Colour colour) { return house.isGrey ? funless(colour) : colour; };
    const double x = corner.x, y = corner.y, top = y - height, middle = x + width / 2;
    drawRoof(p, corner, width, top, tone(house.roof), house.shape);
    p.rect(x, top, width, height + 4, 5).solid(tone(house.wall), 3, 4);
    p.rect(x - 4, top - 4, width + 8, 10, 5).solid(tone(snow), 3, 2);

    const int columns = std::max(2, static_cast<int>(width / 36));
    for (double row = top + 20; row < y - 74; row += 40) {
        for (int i = 0; i < columns; ++i) {
            const double left = x + width * (i + 0.5) / columns - 9;
            const Colour pane = house.isGrey                      ? outlineOf(drab)
                                : (i + static_cast<int>(row)) % 3 ? glass
                                                                  : sun;
            p.rect(left, row, 18, 25, house.shape == Roof::steps ? 9 : 4).solid(pane, 2.5, 3);
            p.rect(left - 3, row + 24, 24, 5, 2).fill(tone(snow));
        }
    }
    p.rect(middle - 11, y - 40, 22, 44, 9).solid(tone(wood), 3, 3);
    const double stripe = (width - 10) / 6;
    for (int i = 0; i < 6; ++i)
        p.rect(x + 5 + i * stripe, y - 60, stripe, 17, 6).solid(tone(i % 2 ? snow : house.roof), 2, 2);
}

}  // namespace

void drawSnailFloat(Pen& p) {
    p.oval(5, 142, 172, 15).fill(fade(ink, 0.25));
    for (const double x : {-105.0, 5.0, 115.0}) {
        p.disc(x, 124, 19).solid(cherry, 4, 4);
        p.disc(x, 124, 8).solid(sun, 3, 2);
    }
    drawBust(p, {100, -22}, 34, people::mayor(),
             people::Pose().right(52, -146, people::Hand::open).feels(people::laughing));
    for (int i = 0; i < 10; ++i) p.rect(-152 + i * 31, 92, 31, 34, 15).solid(i % 2 ? sun : teal, 3, 4);
    p.rect(-160, 82, 326, 18, 9).solid(snow, 4, 3);
    for (const double x : {-128.0, -98.0}) {
        p.lines({{x + 8, -20}, {x, -62}}).tube(lime, 9, 4);
        p.disc(x, -66, 15).solid(snow, 4, 3);
        p.disc(x - 4, -65, 6.5).fill(ink);
    }
    p.poly({{-148, -34}, {-84, -34}, {-70, 40}, {40, 50}, {150, 84}, {-128, 84}}, 30).solid(lime, 4, 7);
    p.arc(-122, -4, 17, 20, 130).stroke(ink, 4.5);
    p.oval(-88, -14, 10, 6.5).fill(fade(coral, 0.6));
    for (const double s : {-1.0, 1.0})
        p.poly({{-108, 36}, {-108 + s * 22, 24}, {-108 + s * 22, 48}}, 4).solid(cherry, 3, 3);
    drawLollipop(p, {0, 0}, shellRadius);
}

void drawLettering(Pen& p, const char* words, Point middle, double size, double arch, int firstColour) {
    const std::string text = words;
    p.font(letteringFont);
    cairo_set_font_size(p.context(), size);
    cairo_text_extents_t extents;
    cairo_text_extents(p.context(), words, &extents);
    const double gap = size * 0.03, width = extents.x_advance + gap * static_cast<double>(text.size());
    enum Layer { shade, back, edge, face };
    for (const Layer layer : {shade, back, edge, face}) {
        double from = -width / 2;
        for (size_t i = 0; i < text.size(); ++i) {
            const std::string letter = text.substr(i, 1);
            cairo_text_extents(p.context(), letter.c_str(), &extents);
            const double at = from + extents.x_advance / 2, u = at / width * 2;
            p.at(middle.x + at, middle.y + arch * u * u + (i % 2 ? size * 0.03 : 0), 1,
                 u * arch * 0.28 + (i % 2 ? 2 : -2), [&] {
                     const Colour colour = festival[(i + static_cast<size_t>(firstColour)) % 8];
                     p.moveTo({-extents.x_advance / 2, layer == shade ? size * 0.09 : 0});
                     cairo_text_path(p.context(), letter.c_str());
                     if (layer == shade) p.stroke(outlineOf(grape), size * 0.27).fill(outlineOf(grape));
                     if (layer == back) p.stroke(outlineOf(grape), size * 0.27);
                     if (layer == edge) p.stroke(snow, size * 0.17);
                     if (layer == face)
                         p.stroke(outlineOf(colour), size * 0.06).solid(colour, 0, size * 0.045);
                 });
            from += extents.x_advance + gap;
        }
    }
    p.font("Dosis:extrabold");
}

namespace {

void drawStreet(Pen& p) {
    const Colour walls[] = {coral, sky, sun, mint, pink, teal, lilac, tangerine, sky, pink, sun, teal};
    const Colour roofs[] = {teal,    grape, cherry, blue, grape, coral,
                            magenta, teal,  cherry, blue, coral, cherry};
    const Roof shapes[] = {Roof::gable, Roof::steps, Roof::dome};
    for (int i = 0; i < 12; ++i) {
        drawTownHouse(p, {i * 96.0 - 6, 506}, 86, 140 + i * 37 % 70,
                      {walls[i], roofs[i], shapes[i % 3], i < 5});
    }
    drawBunting(p, {470, 330}, {800, 322}, 30, 22);
    drawBunting(p, {800, 322}, {1150, 330}, 30, 22, 4);
    p.rect(-9, 506, 1154, 30).solid(sand, 3, 3);
    p.rect(-9, 536, 1154, 120).fill(road);
    for (int i = 0; i < 9; ++i) p.rect(i * 140 - 30, 600, 76, 10, 5).fill(lit(road));
}

// Those before the parade are grey and sulk, those behind it do neither.
void drawOnlookers(Pen& p) {
    using namespace people;
    constexpr double pitch = 70, scale = 0.46;
    const Character grumblers[] = {hush(Temper::sulking), tut(Temper::sulking), stories::gentleman(),
                                   nimbus(Temper::sulking), stories::girl()};
    p.drained(1, [&] {
        for (size_t i = 0; i < std::size(grumblers); ++i)
            drawStanding(p, {34 + static_cast<double>(i) * pitch, 528.0 + i % 2 * 6}, scale, grumblers[i],
                         Pose().feels(grumpy));
    });
    const Character dancers[] = {stories::grandmother(), stories::boy(),  mabel(),
                                 stories::sweeper(),     stories::lady(), stories::builder(),
                                 stories::redhead()};
    for (size_t i = 0; i < std::size(dancers); ++i)
        drawStanding(p, {690 + static_cast<double>(i) * pitch, 528.0 + i % 2 * 6}, scale, dancers[i],
                     cheering());
}

void drawBand(Pen& p) {
    using namespace people;
    const Pose drumming = walking().left(-26, -92).right(40, -92).feels(singing).holds(stories::drum, 8, -60);
    drawStanding(p, {196, 596}, 0.74, stories::musician(), drumming);
    drawStanding(p, {324, 600}, 0.74, helper(), cheering());
    drawStanding(p, {822, 600}, 0.74, flora(), cheering());
    drawStanding(p, {950, 598}, 0.74, kofi(),
                 running().left(-52, -130, Hand::open).right(54, -130, Hand::open).feels(laughing));
}

}  // namespace

void drawParadeStreet(Pen& p) {
    p.rect(0, 0, 1136, 640).blend(mix(drab, lilac, 0.2), sky, true);
    drawRays(p, {568, 420}, 900, 22, fade(snow, 0.4));
    drawStreet(p);
    drawOnlookers(p);
    drawConfetti(p, {600, 20, 536, 560}, 110, 9, 5);
    p.at({568, 420}, [&] {
        drawSnailFloat(p);
        // The game turns a shell of its own on this rim.
        p.disc(0, 0, shellRadius).solid(magenta, 4, 4);
    });
    drawBand(p);
}

}  // namespace atelier
