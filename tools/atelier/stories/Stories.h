#pragma once

#include "atelier/bake/Job.h"
#include "atelier/draw/Geometry.h"

#include <string>
#include <vector>

namespace atelier::stories {

/// The magazine's stories by their numbers from 1 to 40, then its further pictures.
[[nodiscard]] std::vector<std::string> storyNames();

/// Fills the box with the picture of that name.
void drawStory(Pen& pen, const Rect& box, const std::string& name);

/// All stories side by side, and each as large as in the magazine.
[[nodiscard]] std::vector<Sheet> storySheets();

}  // namespace atelier::stories
