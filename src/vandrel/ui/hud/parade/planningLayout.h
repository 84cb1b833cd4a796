#pragma once

#include "quarlo/ui/UIDescription.h"

namespace vandrel {

/// What stands at the lower edge while a parade's way is planned: "parade_buttons", to cancel and to start,
/// and a "text" beside them. Each screen adds what it has of its own.
[[nodiscard]] quarlo::UIDescription planningLayout(quarlo::RigSettings buttons, quarlo::RigSettings text);

}  // namespace vandrel
