#pragma once

#include "atelier/draw/Geometry.h"
#include "atelier/draw/Palette.h"
#include "atelier/draw/Pen.h"

namespace atelier {

/// The colours of flags and paper snippets, in an order where neighbours differ.
inline constexpr Colour festival[] = {cherry, sun, teal, pink, tangerine, sky, grape, lime};

void drawConfetti(Pen& pen, const Rect& area, int count, double size, unsigned seed = 7);
/// Rays of light around a point; every other one stays open.
void drawRays(Pen& pen, Point middle, double reach, int count, Colour colour);
/// A string with flags between two points.
void drawBunting(Pen& pen, Point from, Point to, double sag, double flag, int firstColour = 0);

/// The shell of the snail float.
void drawLollipop(Pen& pen, Point middle, double radius);

}  // namespace atelier
