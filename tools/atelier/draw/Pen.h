#pragma once

#include "atelier/draw/Geometry.h"
#include "atelier/draw/Palette.h"

#include <functional>
#include <string>

typedef struct _cairo cairo_t;
typedef struct cairo_path cairo_path_t;

namespace atelier {

enum class Align { left, centre, right };

/// Draws vector shapes: one call makes a shape, the next paints it.
///
///     pen.disc(0, 0, 40).solid(sun);
///
/// Shapes add up until they are painted, and several paints can follow each other on the same shape. The next
/// shape after a paint starts afresh. The y axis points down.
class Pen {
public:
    using Drawing = std::function<void()>;

    /// The context must outlive the pen.
    explicit Pen(cairo_t* context);

    // Shapes
    Pen& rect(double x, double y, double width, double height, double radius = 0);
    Pen& disc(double x, double y, double radius) { return oval(x, y, radius, radius); }
    Pen& oval(double x, double y, double radiusX, double radiusY);
    Pen& poly(const Points& corners, double radius = 0);
    Pen& star(double x, double y, double outer, double inner, int tips, double radius = 0);
    /// An open line through all points.
    Pen& lines(const Points& points);
    /// An open arc, clockwise from one angle to another in degrees; 0 points to the right.
    Pen& arc(double x, double y, double radius, double from, double to);
    /// A soft open line from start to end, pulled towards two control points.
    Pen& curve(Point start, Point control1, Point control2, Point end);

    // Free shapes, step by step
    Pen& moveTo(Point to);
    Pen& lineTo(Point to);
    Pen& curveTo(Point control1, Point control2, Point end);
    Pen& close();

    // Paints
    Pen& fill(Colour colour);
    Pen& stroke(Colour colour, double width);
    /// Fills from the top (or left end) of the shape to its foot (or right end).
    Pen& blend(Colour top, Colour foot, bool sideways = false);
    /// Fills from one place to another, whatever the size of the shape.
    Pen& gradient(Point from, Point to, Colour first, Colour last);
    /// The house style: a lit upper left rim, a dark lower right one, a line in the shape's own deep colour.
    Pen& solid(Colour colour, double line = 5, double rim = 5);
    /// An open line as a round bar with the light and line of solid().
    Pen& tube(Colour colour, double width, double line = 5);
    /// A soft shadow below the shape, painted before the shape itself.
    Pen& shadow(double down, double blur, double opacity = 0.3);
    /// Draws only inside the shape.
    Pen& inside(const Drawing& draw);

    // Groups
    /// Draws in a coordinate system of its own.
    void at(Point origin, const Drawing& draw) { at(origin.x, origin.y, 1, 0, draw); }
    void at(double x, double y, double scale, double degrees, const Drawing& draw);
    void scaled(double x, double y, const Drawing& draw);
    /// One even line around everything that the drawing covers: it holds an object together. A reach above 0
    /// promises that nothing lies farther from the origin, which makes small things quick.
    void outlined(double width, const Drawing& draw, Colour colour = fade(ink, 0.8), double reach = 0);
    /// Cut out with a paper edge, like a sticker. Reach is half the size of the box used.
    void sticker(double edge, double reach, Colour paper, const Drawing& draw);
    void faded(double opacity, const Drawing& draw);
    /// Takes a share of its colour from what is drawn.
    void drained(double share, const Drawing& draw);

    // Words; y is the middle of the first line's capitals, a line feed starts the next line
    void text(const std::string& words, double x, double y, double size, Colour colour,
              Align align = Align::centre, double edge = 0, Colour edgeColour = ink);
    /// A fontconfig pattern such as "Dosis:extrabold"; holds for the words that follow.
    void font(const std::string& pattern);

    /// What the pen lacks: the drawing library itself.
    [[nodiscard]] cairo_t* context() const { return _context; }

private:
    void beginShape();
    void setColour(Colour colour);
    void translatedPath(const cairo_path_t* path, double dx, double dy);
    Pen& keepingPath(const std::function<void(const cairo_path_t*)>& draw);

    cairo_t* _context;
    bool _painted = true;
};

}  // namespace atelier
