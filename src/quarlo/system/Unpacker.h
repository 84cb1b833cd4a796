#pragma once

#include "pelk/base/geometry.h"

#include <functional>
#include <map>
#include <string>
#include <utility>

namespace quarlo {

/// Scales sizes by a named method, so that one description of a screen serves every device.
class Unpacker {
public:
    using Functions = std::map<std::string, std::function<double()>>;
    /// Other methods in place of the configuration's.
    void initFunctions(Functions functions) { _functions = std::move(functions); }
    /// Asked anew each time, so it follows the screen. An unknown method counts as "default".
    [[nodiscard]] double multiplier(const std::string& method = "default") const;

    [[nodiscard]] double unpack(const std::string& method, double value) const {
        return value * multiplier(method);
    }
    [[nodiscard]] pelk::Vec2 unpack(const std::string& method, pelk::Vec2 value) const {
        return value * multiplier(method);
    }
    [[nodiscard]] pelk::Size unpack(const std::string& method, pelk::Size value) const;
    /// Unpacks each value of a table.
    template <class Key, class Value>
    [[nodiscard]] std::map<Key, Value> unpackDict(const std::string& method,
                                                  std::map<Key, Value> table) const {
        for (auto& [key, value] : table) value = unpack(method, value);
        return table;
    }
    /// A rectangle of that size around the origin.
    [[nodiscard]] pelk::Rect unpackToRect(const std::string& method, pelk::Size size) const {
        return pelk::Rect::centered(unpack(method, size));
    }

private:
    Functions _functions;
};

[[nodiscard]] Unpacker& unpacker();

}  // namespace quarlo
