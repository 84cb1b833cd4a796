#pragma once

#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/elements/UIElement.h"
#include "vandrel/game/base/refuse.h"

namespace vandrel {

/// For a button or card that can't do anything now.
inline void refuseTap(quarlo::UIElement& touched) {
    refuse(touched.getTransformation(), touched.weak_from_this(), quarlo::unpacker().unpack("ui", 1.0));
}

}  // namespace vandrel
