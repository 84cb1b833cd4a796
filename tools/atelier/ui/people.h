#pragma once

#include "atelier/draw/Palette.h"
#include "atelier/draw/Pen.h"

namespace atelier {

enum class Mood { sad, content, merry };

/// How somebody looks on pictures of the interface.
struct Looks {
    Colour skin = peach;
    Colour hair = wood;
    Colour shirt = cherry;
    Mood mood = Mood::merry;
    bool longHair = false;
};

inline constexpr Colour brownSkin = hex(0xC98555), deepSkin = hex(0x8A5638);

/// A round head; the radius is that of the hair.
void drawHead(Pen& pen, Point middle, double radius, const Looks& looks);
/// Somebody standing; the origin is the middle of the head, whose radius is 37 at scale 1.
void drawCitizen(Pen& pen, Point head, double scale, const Looks& looks);
void drawMayor(Pen& pen, Point head, double scale);

}  // namespace atelier
