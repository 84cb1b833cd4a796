#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <string>
#include <vector>

namespace vandrel {

/// Texts that are too long for their boxes get smaller letters whenever the element is shown: names and other
/// languages come in all lengths.
void fitTexts(quarlo::Rig& element, std::vector<std::string> tags);

}  // namespace vandrel
