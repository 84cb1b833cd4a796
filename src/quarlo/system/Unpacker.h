#pragma once

#include "pelk/base/geometry.h"

#include <string>
#include <vector>

namespace quarlo {

/// Scales sizes by a named method, so that one description of a screen serves every device.
class Unpacker {
public:
    /// Asked anew each time, so it follows the screen. An unknown method counts as "default".
    [[nodiscard]] double multiplier(const std::string& method = "default") const;

    [[nodiscard]] double unpack(const std::string& method, double value) const {
        return value * multiplier(method);
    }
    [[nodiscard]] pelk::Vec2 unpack(const std::string& method, pelk::Vec2 value) const {
        return value * multiplier(method);
    }
    [[nodiscard]] pelk::Size unpack(const std::string& method, pelk::Size value) const;
};

[[nodiscard]] Unpacker& unpacker();

}  // namespace quarlo
