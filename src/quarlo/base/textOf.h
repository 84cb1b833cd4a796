#pragma once

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <optional>
#include <string>
#include <type_traits>

namespace quarlo {

/// The shortest form with up to 14 significant digits: 2, 1.5, 0.1.
[[nodiscard]] std::string numberText(double number);
[[nodiscard]] std::string jsonText(const nlohmann::ordered_json& value);

template <class T>
inline constexpr bool isPointer = std::is_pointer_v<T>;
template <class T>
inline constexpr bool isPointer<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool isPointer<std::optional<T>> = true;

/// The text form of a value, as log lines and placeholders show it; "nil" for what is absent.
template <class T>
[[nodiscard]] std::string textOf(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "true" : "false";
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        return numberText(static_cast<double>(value));
    } else if constexpr (std::is_same_v<T, nlohmann::ordered_json>) {
        return jsonText(value);
    } else if constexpr (std::is_constructible_v<std::string, const T&>) {
        return std::string(value);
    } else if constexpr (isPointer<T>) {
        return value ? textOf(*value) : "nil";
    } else {
        return "instance of class " + std::string(value.className());
    }
}

}  // namespace quarlo
