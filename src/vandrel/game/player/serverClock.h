#pragma once

#include <functional>

namespace vandrel {

/// From now on the game's clock goes by the server's, whenever that is told to a running city.
void followServerClock(const std::function<bool()>& isCityRunning);

}  // namespace vandrel
