#pragma once

#include "quarlo/ui/elements/UIElement.h"

namespace vandrel {

/// Makes a living picture smaller when it shows, if it is larger than its frame, and puts it into the middle.
/// Lengths are pixels.
void fitPicture(const std::shared_ptr<quarlo::UIElement>& picture, pelk::Size frame);

}  // namespace vandrel
