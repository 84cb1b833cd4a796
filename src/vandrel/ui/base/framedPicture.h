#pragma once

#include "quarlo/ui/elements/UIElement.h"

#include <memory>
#include <string>

namespace vandrel {

/// A living picture of what can be built, for a card or a panel: as large as its frame allows, but never
/// larger than in the city. `frame` is in units of the method, counted from the place that the picture gets;
/// there lies the ground that it stands on.
[[nodiscard]] std::shared_ptr<quarlo::UIElement> framedPicture(const quarlo::UIDescription& picture,
                                                               const std::string& method, pelk::Rect frame);

}  // namespace vandrel
