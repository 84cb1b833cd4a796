#pragma once

#include <nlohmann/json.hpp>

#include <optional>
#include <string>
#include <string_view>

namespace pelk {

/// Member order is kept, as people who edit the files expect.
using Json = nlohmann::ordered_json;

/// The document, or nothing when the text is not JSON or nested beyond reason.
[[nodiscard]] std::optional<Json> parseJson(std::string_view text);

/// The member's value, or nullptr when `object` is no object or lacks it (a null counts as lacking).
[[nodiscard]] const Json* findMember(const Json& object, std::string_view key);

// Checked getters: a value of another type, and a number that is not finite, counts as missing.
[[nodiscard]] std::optional<double> readNumber(const Json& object, std::string_view key);
[[nodiscard]] std::optional<int> readInt(const Json& object, std::string_view key);
[[nodiscard]] std::optional<bool> readBool(const Json& object, std::string_view key);
[[nodiscard]] std::optional<std::string> readText(const Json& object, std::string_view key);

/// The value itself as a finite number; text that spells one counts when `numericText` allows it.
enum class NumericText { refuse, accept };
[[nodiscard]] std::optional<double> asNumber(const Json& value,
                                             NumericText numericText = NumericText::refuse);
/// The value itself as a whole number.
[[nodiscard]] std::optional<int> asInt(const Json& value);

}  // namespace pelk
