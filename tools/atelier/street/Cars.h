#pragma once

#include "atelier/bake/Image.h"
#include "atelier/bake/Job.h"

namespace atelier {

/// The traffic: bodies and wheels apart, so that the game can combine and repaint them.
[[nodiscard]] std::vector<Picture> carPictures(const Art& art);
void bakeCarAnimations(BundleWriter& bundle);
void drawCarsSheet(Pen& pen, const Art& art);

}  // namespace atelier
