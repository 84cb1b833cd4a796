/*
 * Paints polygons on a cairo context. Each drawing traces its shape as the current path, sends its
 * colour through the current tint, then fills, strokes or clips; the layered looks with rims and
 * lines are stacked from these steps. Tint and line weight are state of the brush: they hold while
 * a callback draws and return to their former values after it.
 */
#include "atelier/people/Brush.h"

#include <cairo.h>

#include <utility>

namespace atelier::people {

void Brush::trace(const Shape& shape, Spot by) {
    // Drops any path left over. With no current point, cairo treats the first line_to as a move,
    // so no separate start is needed.
    cairo_new_path(_context);
    for (const Spot spot : shape) cairo_line_to(_context, spot.x + by.x, spot.y + by.y);
}

void Brush::setColour(Colour colour) {
    const Colour c = people::tinted(colour, _tint);
    cairo_set_source_rgba(_context, c.r, c.g, c.b, c.a);
}

void Brush::fill(const Shape& shape, Colour colour) {
    trace(shape);
    setColour(colour);
    cairo_fill(_context);
}

void Brush::stroke(const Shape& line, Colour colour, double width) {
    trace(line);
    setColour(colour);
    cairo_set_line_width(_context, width);
    cairo_stroke(_context);
}

void Brush::ring(const Shape& shape, Colour colour, double width) {
    trace(shape);
    // A stroke, unlike a fill, doesn't close its path; without this the line would miss the edge
    // from last point to first.
    cairo_close_path(_context);
    setColour(colour);
    cairo_set_line_width(_context, width);
    cairo_stroke(_context);
}

void Brush::rod(const Shape& line, Colour colour, double width) {
    // The dark line lies beneath and shows 2.5 on either side: a width of 3 is laid over one of 8.
    stroke(line, people::line(colour), width + 5);
    stroke(line, colour, width);
}

void Brush::outline(const Shape& shape, Colour colour, double width, const Finish& finish) {
    if (!finish.isLined) return ring(shape, colour, width * _weight);
    const size_t count = shape.size();
    // Starts at an unlined point, so that a run across the array's end stays whole. With points 0,
    // 1, 3, 4, 5 lined, first is 2 and the single run is 3, 4, 5, 0, 1.
    size_t first = 0;
    while (first < count && finish.isLined(shape[first])) ++first;
    Shape run;
    // The extra pass at i == count strokes the run still open.
    for (size_t i = 0; i <= count; ++i) {
        const Spot spot = shape[(first + i) % count];
        if (i < count && finish.isLined(spot)) {
            run.push_back(spot);
            continue;
        }
        if (run.size() > 1) stroke(run, colour, width * _weight);
        run.clear();
    }
}

void Brush::solid(const Shape& shape, Colour colour, const Finish& finish, const Drawing& print) {
    inside(shape, [&] {
        setColour(deep(colour));
        cairo_paint(_context);
        // The clip narrows to where shape and shifted copy overlap, which leaves the dark rim
        // lower right. The copy filled below is shifted the other way and leaves the bright rim
        // upper left.
        trace(shape, finish.rim * -1);
        cairo_clip(_context);
        setColour(bright(colour));
        cairo_paint(_context);
        trace(shape, finish.rim * 0.62);
        setColour(colour);
        cairo_fill(_context);
    });
    if (print) inside(shape, print);
    if (finish.line > 0) outline(shape, people::line(colour), finish.line, finish);
}

void Brush::limb(const Shape& shape, Colour colour, const Finish& finish) {
    // Twice as wide, because the body painted over it hides the inner half: 6.8 shows as 3.4.
    outline(shape, people::line(colour), finish.line * 2, finish);
    solid(shape, colour, {0, finish.rim});
}

void Brush::joined(const std::vector<Shape>& parts, Colour colour, double line) {
    // All lines come before all bodies, so the bodies cover the lines where parts meet.
    for (const Shape& shape : parts) ring(shape, people::line(colour), line * 2 * _weight);
    for (const Shape& shape : parts) solid(shape, colour, {0, {1.6, 1.8}});
}

void Brush::melt(Spot joint, double radius, Colour colour) {
    const Colour c = people::tinted(colour, _tint);
    // Full colour up to 0.6 of the radius, then fading: a radius of 10 is solid to 6 and gone at
    // 10.
    cairo_pattern_t* glow =
        cairo_pattern_create_radial(joint.x, joint.y, radius * 0.6, joint.x, joint.y, radius);
    cairo_pattern_add_color_stop_rgba(glow, 0, c.r, c.g, c.b, 1);
    cairo_pattern_add_color_stop_rgba(glow, 1, c.r, c.g, c.b, 0);
    cairo_set_source(_context, glow);
    cairo_paint(_context);
    cairo_pattern_destroy(glow);
}

void Brush::erase(const Shape& shape) {
    cairo_save(_context);
    cairo_set_operator(_context, CAIRO_OPERATOR_CLEAR);
    trace(shape);
    cairo_fill(_context);
    cairo_restore(_context);
}

void Brush::inside(const Shape& shape, const Drawing& draw) {
    cairo_save(_context);
    trace(shape);
    cairo_clip(_context);
    draw();
    cairo_restore(_context);
}

void Brush::at(double x, double y, double scale, double degrees, const Drawing& draw) {
    _pen.at(x, y, scale, degrees, draw);
}

void Brush::flipped(const Drawing& draw) { _pen.scaled(-1, 1, draw); }

void Brush::tinted(Tint tint, const Drawing& draw) {
    // Replaces the tint rather than combining the two, so an inner call overrides the outer one
    // until it ends.
    const Tint before = std::exchange(_tint, tint);
    draw();
    _tint = before;
}

void Brush::weighted(double weight, const Drawing& draw) {
    const double before = std::exchange(_weight, weight);
    draw();
    _weight = before;
}

}  // namespace atelier::people
