#pragma once

#include "atelier/draw/Pen.h"

namespace atelier {

// Plants stand with their foot on the pen's origin. Size 1 suits a street; the seed shapes the crown.

/// A cloud of leaves in three tones: all of it dark, most of it middle, the sunny side lit.
void drawFoliage(Pen& pen, double x, double y, double radius, Colour colour, unsigned seed);
void drawBlossoms(Pen& pen, double y, double spread, double radius, Colour colour, unsigned seed);

enum class Fruit { none, blossoms };
void drawTree(Pen& pen, double size, Colour crown, unsigned seed, Fruit fruit = Fruit::none);
/// Trunk and crown at size 1, without line and shadow.
void drawTreeBody(Pen& pen, Colour crown, unsigned seed, Fruit fruit);
void drawCypress(Pen& pen, double size, Colour crown);
void drawPalm(Pen& pen, double size);
void drawBush(Pen& pen, double size, Colour crown, unsigned seed, Colour bloom);
/// The soft round shadow under a small thing.
void drawFootShadow(Pen& pen, double radius);

}  // namespace atelier
