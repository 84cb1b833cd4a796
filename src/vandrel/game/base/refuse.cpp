#include "vandrel/game/base/refuse.h"

#include "quarlo/audio/AudioService.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace vandrel {

void refuse(pelk::Node& touched, std::weak_ptr<void> owner, double unit) {
    constexpr double reach = 14, seconds = 0.35, swings = 3;
    // Steps add to whatever else moves the node, for example the shaking of an impatient second tap.
    const auto shake = [&touched, reach = reach * unit, before = 0.0](double part) mutable {
        const double shift = reach * (1 - part) * std::sin(part * swings * 2 * std::numbers::pi);
        touched.addLoc({shift - std::exchange(before, shift), 0});
    };
    (void)pelk::moves().start(seconds, pelk::ease::linear, std::move(owner), shake);
    quarlo::audioService().playSound("refused");
}

}  // namespace vandrel
