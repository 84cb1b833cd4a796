#pragma once

#include "quarlo/map/Cell.h"

#include <functional>
#include <optional>
#include <string_view>

namespace vandrel {

enum class Kind { stand, decoration };

struct StreetSide {
    int turn;                ///< the rotation of a stand, or the offset of another decoration
    std::string_view where;  ///< the street lies, for the log
};
/// How something on a cell turns to the streets around it. Decorations also know corners. Nothing when there
/// is no street.
[[nodiscard]] std::optional<StreetSide> turnToStreet(Kind kind, quarlo::Cell cell,
                                                     const std::function<bool(quarlo::Cell)>& isStreet);

}  // namespace vandrel
