#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/map/Cell.h"
#include "quarlo/map/GameObject.h"

#include <array>
#include <memory>
#include <optional>
#include <string_view>

namespace vandrel {

/// Tells whoever points at something on the streets where it is.
class TargetController {
public:
    struct Place {
        quarlo::Cell cell;
        pelk::Vec2 world;  ///< the middle of the cell
        std::weak_ptr<quarlo::GameObject> object;
    };
    /// What it can find.
    static constexpr std::array<std::string_view, 2> targets{"protesters", "roadworks"};
    /// Of the first of them. Nothing when there are none, and for any other name.
    [[nodiscard]] static std::optional<Place> getPosForTarget(std::string_view what);
};

}  // namespace vandrel
