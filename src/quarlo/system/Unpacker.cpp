/*
 * Finds the factor of a named method, in `_functions` or, while that is empty, in the
 * configuration, and scales sizes by it.
 */
#include "quarlo/system/Unpacker.h"

#include "quarlo/config/Config.h"

namespace quarlo {

double Unpacker::multiplier(const std::string& method) const {
    const auto& multipliers = _functions.empty() ? config().game.sizeMultipliers : _functions;
    if (const auto found = multipliers.find(method); found != multipliers.end()) return found->second();
    // The recursion goes one step deep at most: a missing "default" gives 1, which leaves sizes as
    // they are.
    return method == "default" ? 1 : multiplier("default");
}

pelk::Size Unpacker::unpack(const std::string& method, pelk::Size value) const {
    const double factor = multiplier(method);
    return {value.width * factor, value.height * factor};
}

}  // namespace quarlo
