#pragma once

#include "atelier/draw/Pen.h"
#include "atelier/people/Shape.h"
#include "atelier/people/tones.h"

#include <functional>

namespace atelier::people {

inline constexpr double lineWidth = 3.4;

/// How a shape is finished.
struct Finish {
    double line = lineWidth;                      // 0 leaves it out
    Spot rim = {3.2, 3.6};                        // how far the shade reaches in from the lower right
    std::function<bool(Spot)> isLined = nullptr;  // where the line runs; joints leave it out
};

/// Paints whole shapes in the manner of this town's people: a lit rim upper left, a dark one lower right, a
/// line in the shape's own deep tone.
///
///     Brush brush(pen);
///     brush.solid(disc(0, 0, 40), sun);
class Brush {
public:
    using Drawing = std::function<void()>;

    explicit Brush(Pen& pen) : _pen(pen), _context(pen.context()) {}

    void solid(const Shape& shape, Colour colour, const Finish& finish = {}, const Drawing& print = nullptr);
    /// For limbs and locks, which may cross themselves: their line lies beneath.
    void limb(const Shape& shape, Colour colour, const Finish& finish = {});
    /// Several shapes within one line.
    void joined(const std::vector<Shape>& parts, Colour colour, double line = lineWidth);
    void fill(const Shape& shape, Colour colour);
    /// An open line.
    void stroke(const Shape& line, Colour colour, double width);
    /// A closed one.
    void ring(const Shape& shape, Colour colour, double width);
    /// Wire, pole, handle.
    void rod(const Shape& line, Colour colour, double width);
    /// Hides the rims around a joint, so that the limb melts into the torso.
    void melt(Spot joint, double radius, Colour colour);

    /// Leaves nothing there, so use it only on a picture of one's own.
    void erase(const Shape& shape);

    void inside(const Shape& shape, const Drawing& draw);
    void at(double x, double y, double scale, double degrees, const Drawing& draw);
    void flipped(const Drawing& draw);

    /// Turns every colour painted meanwhile, as the game does with the parts of its figure.
    void tinted(Tint tint, const Drawing& draw);
    /// Small pictures need thicker lines; above `farAway` faces keep only what 30 pixels can show.
    void weighted(double weight, const Drawing& draw);
    static constexpr double farAway = 1.4;
    [[nodiscard]] bool isFarAway() const { return _weight > farAway; }

    /// What the brush lacks: words, stickers, gradients.
    [[nodiscard]] Pen& pen() const { return _pen; }

private:
    void trace(const Shape& shape, Spot by = {0, 0});
    void setColour(Colour colour);
    void outline(const Shape& shape, Colour colour, double width, const Finish& finish);

    Pen& _pen;
    cairo_t* _context;
    Tint _tint;
    double _weight = 1;
};

}  // namespace atelier::people
