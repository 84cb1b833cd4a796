#pragma once

#include "atelier/bake/Job.h"
#include "atelier/check/SkeletonView.h"
#include "atelier/ui/ScreenCollection.h"

#include <functional>

namespace atelier {

/// Makes a view of a layout with its example texts.
using ViewLayout = std::function<SkeletonView(const Layout&, const std::string& skin)>;

/// Whole screens of 1136 by 640, put together from their skeletons as the game does, to see how neighbours
/// get along.
[[nodiscard]] std::vector<Sheet> screenSheets(const ScreenCollection& screens, const ViewLayout& viewLayout);

}  // namespace atelier
