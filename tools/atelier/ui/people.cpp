/*
 * Fits a character into a picture by its head or by its feet: both functions work out an origin
 * and a scale, then leave the drawing to people::act through a brush on the caller's pen.
 */
#include "atelier/ui/people.h"

#include "atelier/people/body.h"

namespace atelier {

void drawBust(Pen& pen, Point head, double radius, const people::Character& who, const people::Pose& pose) {
    const double scale = radius / 42;
    people::Brush brush(pen);
    // The figure's origin is at its feet, so it is shifted until the middle of the head falls on
    // the wanted point. A radius of 21 gives a scale of 0.5 and halves that shift too.
    people::act(brush, head.x, head.y - people::headMiddle.y * scale, scale, who, pose.bust());
}

void drawStanding(Pen& pen, Point feet, double scale, const people::Character& who,
                  const people::Pose& pose) {
    people::Brush brush(pen);
    people::groundShadow(brush, feet.x, feet.y, 44 * scale);
    people::act(brush, feet.x, feet.y, scale, who, pose);
}

}  // namespace atelier
