#pragma once

#include "atelier/draw/Solid.h"

#include <functional>
#include <vector>

namespace atelier {

/// Round slices piled up on the origin, as far as radius, bottom, top and taper go; in cells.
struct Slice {
    double radius, bottom, top, taper;
    Coat coat;
};
void pile(Pen& pen, const std::vector<Slice>& slices);

/// Draws on an upright board that faces the lower left: 100 units to a cell, y down, the origin at its foot.
void upright(Pen& pen, double x, double y, double z, const Pen::Drawing& draw);

/// A thick cut-out standing on edge. The shape is made on the upright board and gets its thickness towards
/// the back; the face can carry more.
void cutOut(
    Pen& pen, Point foot, double z, double thickness, Colour colour, const std::function<Pen&()>& shape,
    const Pen::Drawing& face = [] {});

}  // namespace atelier
