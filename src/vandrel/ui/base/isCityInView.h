#pragma once

namespace vandrel {

/// No window, message, parade or tool stands between the player and the city.
[[nodiscard]] bool isCityInView();

}  // namespace vandrel
