#pragma once

namespace vandrel {

/// From now on the game's clock goes by the server's, whenever that is told.
void followServerClock();

}  // namespace vandrel
