#pragma once

#include "atelier/bake/Job.h"
#include "atelier/draw/Geometry.h"

namespace atelier::stories {

inline constexpr int storyCount = 40;

/// Fills the box with the picture of a story of the magazine; they count from 1.
void drawStory(Pen& pen, const Rect& box, int number);

/// All stories side by side, and each as large as in the magazine.
[[nodiscard]] std::vector<Sheet> storySheets();

}  // namespace atelier::stories
