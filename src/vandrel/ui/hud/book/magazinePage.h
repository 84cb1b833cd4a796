#pragma once

#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/hud/book/bookSize.h"

#include <memory>
#include <utility>

namespace vandrel {

/// The greater depth lies on top.
[[nodiscard]] inline std::shared_ptr<quarlo::Rig> makeMagazinePage(const char* id, double depth,
                                                                   quarlo::RigSettings settings) {
    return quarlo::UIFactory().createUI<quarlo::Rig>(
        {.id = id,
         .position = {quarlo::Anchor::center, quarlo::Anchor::center},
         .depth = depth,
         .method = UI_METHOD,
         .rig = quarlo::rig(std::move(settings))});
}

}  // namespace vandrel
