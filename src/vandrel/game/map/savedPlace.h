#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/serialization/SavedRecord.h"

#include <algorithm>

namespace vandrel {

/// Damaged saves and other players may name any numbers, but the map must be able to add to them. What is off
/// the map stays so.
[[nodiscard]] constexpr quarlo::Cell boundedCell(int x, int y) {
    constexpr int farthest = 1'000'000;
    return {std::clamp(x, -farthest, farthest), std::clamp(y, -farthest, farthest)};
}

/// The cell on which a saved object stands.
[[nodiscard]] inline quarlo::Cell readPlace(const quarlo::SavedRecord& record) {
    const quarlo::SavedRecord place = record.at("pos");
    quarlo::Cell cell;
    place.read("x", cell.x);
    place.read("y", cell.y);
    return boundedCell(cell.x, cell.y);
}

}  // namespace vandrel
