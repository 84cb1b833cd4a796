#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Readings of an entry of the configuration's section `custom`, a record with a `value` that is text.
/// Without an entry there is nothing to read, and a switch is off.
namespace vandrel::custom {

[[nodiscard]] std::optional<double> getNumber(const pelk::Json* entry);
[[nodiscard]] bool getBool(const pelk::Json* entry);
[[nodiscard]] std::optional<std::string> get(const pelk::Json* entry);
[[nodiscard]] std::vector<double> getTable(const pelk::Json* entry);

/// The numbers written in a text, such as "3600;2". Whatever is no digit or point separates them, a sign too.
[[nodiscard]] std::vector<double> numbersIn(std::string_view text);

}  // namespace vandrel::custom
