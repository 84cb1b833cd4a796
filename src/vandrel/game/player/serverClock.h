#pragma once

#include "pelk/base/Json.h"

#include <functional>

namespace vandrel {

/// From now on the game's clock goes by the server's, whenever that is told to a running city.
void followServerClock(const std::function<bool()>& isCityRunning);
/// The same for the answer to a login, before a city opens.
void hearLoginTime(const pelk::Json& answer);
/// The device's clock was set while somebody played. Until the server has told what it makes of it, the
/// game's goes on from `gameTime`.
void hearDeviceClockSet(double before, double gameTime);

}  // namespace vandrel
