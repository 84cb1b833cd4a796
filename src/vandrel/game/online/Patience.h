#pragma once

#include "quarlo/base/GameLoop.h"

#include <functional>

namespace vandrel {

/// Waits for an answer of the server. The seconds begin anew as long as a long one is still coming in: on a
/// slow line a city takes its time. Without a line the wait ends at once.
class Patience {
public:
    Patience() = default;
    Patience(const Patience&) = delete;
    Patience& operator=(const Patience&) = delete;

    /// `onEnd` hears when no answer has come. A wait that is under way ends.
    void start(double seconds, std::function<void()> onEnd);
    void stop() { _waiting.stop(); }
    [[nodiscard]] bool isRunning() const { return _waiting.isBusy(); }

private:
    quarlo::GameLoop _waiting;
};

}  // namespace vandrel
