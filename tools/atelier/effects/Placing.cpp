#include "atelier/effects/Placing.h"

#include "atelier/draw/Solid.h"
#include "atelier/ui/Icon.h"

#include <cairo.h>

#include <string>

namespace atelier {
namespace {

void drawCell(Pen& pen) {
    pen.at(project(0, 0) - project(0.5, 0.5), [&] {
        flat(pen, {0.04, 0.04, 0.96, 0.96, 0.16}).fill(mix(lime, leaf, 0.25));
        flat(pen, {0.07, 0.07, 0.93, 0.93, 0.13}).fill(lime);
        flat(pen, {0.13, 0.13, 0.87, 0.87, 0.1}).fill(lit(lime));
    });
}

void drawShadow(Pen& pen) { pen.oval(0, 0, 58, 36).fill(fade(ink, 0.35)); }

void drawGain(Pen& pen) {
    place(pen, findIcon("heart:magenta"), {-6, -4}, 0.72, 0, 9);
    place(pen, findIcon("plus"), {28, 24}, 0.36);
}

/// Clear in the middle, a quarter darker at the rim and wherever the game draws it on from there.
void drawDim(Pen& pen) {
    constexpr double darkest = 0.26;
    cairo_pattern_t* night = cairo_pattern_create_radial(0, 0, 22, 0, 0, 100);
    cairo_pattern_add_color_stop_rgba(night, 0, ink.r, ink.g, ink.b, 0);
    cairo_pattern_add_color_stop_rgba(night, 0.98, ink.r, ink.g, ink.b, darkest);
    cairo_set_source(pen.context(), night);
    cairo_paint(pen.context());
    cairo_pattern_destroy(night);
}

}  // namespace

std::vector<Picture> placingPictures() {
    const auto named = [](const std::string& name) { return "particles/placing/" + name + ".png"; };
    const Rect cell = centredRect(cellWidth, cellHeight);
    return {{named("cell"), cell, drawCell},
            {named("shadow"), cell, drawShadow},
            {named("gain"), centredRect(100, 100), drawGain},
            {named("dim"), centredRect(200, 200), drawDim}};
}

}  // namespace atelier
