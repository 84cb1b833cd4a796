#pragma once

#include "vandrel/game/Game.h"

#include <memory>
#include <utility>

namespace vandrel {

/// For timers, server replies and answers: does nothing once another city stands on the map.
template <class Work>
[[nodiscard]] auto inThisCity(Work work) {
    return [here = std::weak_ptr(game().city), work = std::move(work)](auto&&... reply) mutable {
        if (here.lock() == game().city) work(std::forward<decltype(reply)>(reply)...);
    };
}

}  // namespace vandrel
