#pragma once

#include "atelier/people/Brush.h"

#include <array>

namespace atelier::people {

/// How somebody is built. All builds share their joints, so that any clothes and poses fit.
struct Build {
    const char* name;
    double cap;                // radius of the shoulder
    double chest, waist, hip;  // half widths
    double legX, leg;          // where a leg stands, and half its width
    double hang;               // degrees that the arms hang out
};
inline constexpr std::array<Build, 3> builds{{{"skinny", 6.6, 18.5, 15, 16.5, 8.6, 5.8, 8},
                                              {"normal", 8.2, 22, 20.5, 22.5, 11.3, 7.8, 13},
                                              {"curvy", 9.8, 27, 34.5, 35.5, 17, 11.4, 29}}};

// A bare figure is 200 units tall. The feet stand at 0, y points down; heads are drawn around their middle.
inline constexpr Spot hips{0, -62}, neck{0, -121}, headMiddle{0, -161}, shoulder{21, -107};
/// A pixel of the player's figure as the standard class shows it.
inline constexpr double figurePixel = 10.0 / 11;
inline constexpr double bothSides[] = {-1, 1};

[[nodiscard]] double halfWidth(const Build& build, double y);
/// From the collar over a round shoulder down to the hem; ease is the room between body and cloth.
[[nodiscard]] Shape torso(const Build& build, double ease, double hem, double flare = 0);
/// Face and skull without ears.
[[nodiscard]] Shape headShape();

/// A hanging arm. Places on it are given along it and outwards, both from its joint.
class Arm {
public:
    Arm(const Build& build, double side) : build(build), _side(side) {}

    static constexpr double length = 40;  // to the wrist

    const Build& build;
    [[nodiscard]] Spot joint() const { return {_side * shoulder.x, shoulder.y}; }
    [[nodiscard]] Spot at(double along, double out) const;
    [[nodiscard]] Shape sleeve(double length, double from, double to, double bulge = 0) const;
    /// The cap over the joint has no line: it melts into the torso.
    [[nodiscard]] Finish finish() const;

private:
    [[nodiscard]] Spot local(Spot spot) const;

    double _side;
};

// The bare body of the player's figure, in the colour that the game tints.
void drawArm(Brush& brush, const Arm& arm);
void drawLeg(Brush& brush, const Build& build, double side);
void drawHead(Brush& brush);
void drawCheeks(Brush& brush);

}  // namespace atelier::people
