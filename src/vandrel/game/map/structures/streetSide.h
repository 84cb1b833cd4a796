#pragma once

#include "quarlo/map/Cell.h"

#include <functional>
#include <optional>

namespace vandrel {

enum class Kind { stand, decoration };

/// How something on a cell turns to the streets around it: the rotation of a stand, or the offset of another
/// decoration, which also knows corners. Nothing when there is no street.
[[nodiscard]] std::optional<int> turnToStreet(Kind kind, quarlo::Cell cell,
                                              const std::function<bool(quarlo::Cell)>& isStreet);

}  // namespace vandrel
