#include "vandrel/game/online/Patience.h"

#include "vandrel/game/online/GameClient.h"

#include <utility>

namespace vandrel {

void Patience::start(double seconds, std::function<void()> onEnd) {
    _waiting = quarlo::GameLoop([this, seconds, left = seconds, arrived = std::size_t{0},
                                 onEnd = std::move(onEnd)](double passed) mutable {
        const std::size_t before = std::exchange(arrived, gameClient().countArriving());
        left = arrived > before ? seconds : left - passed;
        if (left > 0 && !gameClient().isOffline()) return;
        const auto end = std::move(onEnd);  // which may begin another wait in this one's place
        stop();
        end();
    });
}

}  // namespace vandrel
