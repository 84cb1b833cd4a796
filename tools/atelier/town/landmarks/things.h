#pragma once

#include "atelier/draw/Pen.h"

namespace atelier {

// Landmarks of houses, shops, clubs and museums; see Landmark::draw.
void drawBalls(Pen& pen, Colour first, Colour second);
void drawBed(Pen& pen, Colour blanket, Colour pillow);
void drawBirdcage(Pen& pen, Colour wire, Colour bird);
void drawBooks(Pen& pen, Colour first, Colour second);
void drawDancer(Pen& pen, Colour dress, Colour hair);
void drawDice(Pen& pen, Colour first, Colour second);
void drawDumbbell(Pen& pen, Colour plates, Colour bar);
void drawFlowerpot(Pen& pen, Colour pot, Colour bloom);
void drawGiantTree(Pen& pen, Colour crown, Colour bloom);
void drawHat(Pen& pen, Colour felt, Colour band);
void drawHeart(Pen& pen, Colour heart, Colour ribbon);
void drawLily(Pen& pen, Colour first, Colour second);
void drawMeltingFrame(Pen& pen, Colour frame, Colour paint);
void drawMirrorBall(Pen& pen, Colour first, Colour second);
void drawMoustache(Pen& pen, Colour hair, Colour plate);
void drawPencil(Pen& pen, Colour paint, Colour trim);
void drawPin(Pen& pen, Colour stripe, Colour trim);
void drawPolish(Pen& pen, Colour polish, Colour cap);
void drawRecord(Pen& pen, Colour label, Colour hole);
void drawSpunRecord(Pen& pen, Colour label, Colour hole, double way);
void drawRings(Pen& pen, Colour gold, Colour gem);
void drawSprayCan(Pen& pen, Colour can, Colour cap);
void drawTopHat(Pen& pen, Colour felt, Colour band);

}  // namespace atelier
