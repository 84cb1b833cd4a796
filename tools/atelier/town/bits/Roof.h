#pragma once

#include "atelier/draw/Solid.h"

namespace atelier {

/// Sheds stand in a row like the teeth of a saw, with glass on their steep sides.
enum class RoofShape { flat, hip, gable, vault, mansard, dome, cone, tent, sheds };

struct Roof {
    RoofShape shape;
    double height;  // of the pointed kinds, in cells
    Colour colour, wall, trim;
};

/// Puts a roof on a plan and gives back the height of its top, or of its floor when one can stand on it.
double drawRoof(Pen& pen, Plan plan, double z, const Roof& roof);

/// A roof with a ridge along the longer side; the vaulted one is a half barrel.
struct Gable {
    Plan plan;
    double z, height;
    Colour colour, wall;
    double overhang = 0.13;
    bool isVaulted = false, runsAlongX = true;
};
void drawGable(Pen& pen, const Gable& gable);

/// The golden ball on a tip.
void drawFinial(Pen& pen, double x, double y, double z, double radius, Colour colour);

}  // namespace atelier
