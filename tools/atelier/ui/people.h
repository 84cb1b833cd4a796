#pragma once

#include "atelier/people/Character.h"

namespace atelier {

/// Somebody from the head down, wherever a picture puts that head; a radius of 42 is life size.
void drawBust(Pen& pen, Point head, double radius, const people::Character& who,
              const people::Pose& pose = {});

/// Somebody from head to foot, on the ground.
void drawStanding(Pen& pen, Point feet, double scale, const people::Character& who,
                  const people::Pose& pose = {});

}  // namespace atelier
