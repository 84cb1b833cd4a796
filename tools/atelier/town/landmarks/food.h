/*
 * Declares the drawing functions for the landmark table. They take two colours even where the
 * picture uses fewer, since their signatures must fit Landmark::draw, or Landmark::drawSpun for
 * drawSpunPizza.
 */
#pragma once

#include "atelier/draw/Pen.h"

namespace atelier {

// Landmarks of cafés and restaurants; see Landmark::draw.
void drawCup(Pen& pen, Colour china, Colour trim);
void drawTeapot(Pen& pen, Colour china, Colour trim);
void drawCake(Pen& pen, Colour icing, Colour dough);
void drawCroissant(Pen& pen, Colour plate, Colour trim);
void drawBurger(Pen& pen, Colour plate, Colour trim);
void drawPizza(Pen& pen, Colour topping, Colour trim);
void drawSpunPizza(Pen& pen, Colour topping, Colour, double way);
void drawFish(Pen& pen, Colour scales, Colour plate);
void drawCarrot(Pen& pen, Colour root, Colour trim);

}  // namespace atelier
