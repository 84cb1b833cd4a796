#pragma once

#include <memory>
#include <utility>

namespace vandrel {

class City;

[[nodiscard]] std::shared_ptr<City> cityOnMap();

/// For timers, server replies and answers: does nothing once another city stands on the map.
template <class Work>
[[nodiscard]] auto inThisCity(Work work) {
    return [here = std::weak_ptr(cityOnMap()), work = std::move(work)](auto&&... reply) mutable {
        if (here.lock() == cityOnMap()) work(std::forward<decltype(reply)>(reply)...);
    };
}

}  // namespace vandrel
