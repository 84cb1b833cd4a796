#pragma once

#include "pelk/base/WhileAlive.h"

#include <optional>

namespace vandrel {

/// Lets the game follow the app: it goes on, connects and logs in while somebody plays, and saves, hangs up
/// and rests while the player is away.
class AppLife {
public:
    AppLife();

    enum class Ready { unchanged, yes };
    /// Before start-up has said that the game is ready, nothing happens.
    void start(Ready ready = Ready::unchanged);
    void stop();

private:
    void saveOnMemoryWarning();

    bool _gameIsReady = false;
    std::optional<double> _lastMemorySave;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] AppLife& appLife();

}  // namespace vandrel
