#pragma once

#include "atelier/draw/Geometry.h"
#include "atelier/draw/Palette.h"
#include "atelier/draw/Pen.h"

namespace atelier {

/// The mascot: the slowest float of the parade, 330 wide and 240 high; the middle of its shell is the origin.
void drawSnailFloat(Pen& pen);
inline constexpr double shellRadius = 76;

/// The parade brings the colour: the town is grey before it and merry behind it. 1136 by 640.
void drawParadeStreet(Pen& pen);

/// The name of the game in balloon letters, each in a colour of its own, on a low arch.
void drawLettering(Pen& pen, const char* words, Point middle, double size, double arch, int firstColour);

/// The font of the lettering.
inline constexpr const char* letteringFont = "Cherry Bomb";

}  // namespace atelier
