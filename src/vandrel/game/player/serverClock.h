#pragma once

#include "pelk/base/Json.h"

#include <functional>

namespace vandrel {

/// From now on the game's clock goes by the server's, whenever that is told to a running city.
void followServerClock(const std::function<bool()>& isCityRunning);
/// The same for the answer to a login, before a city opens.
void hearLoginTime(const pelk::Json& answer);

}  // namespace vandrel
