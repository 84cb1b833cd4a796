#pragma once

#include "pelk/base/Json.h"
#include "quarlo/base/Object.h"

#include <concepts>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

namespace quarlo {

using pelk::Json;

/// One value of an event. Asking for another kind than it has gives nothing.
class EventValue {
public:
    EventValue() = default;
    // No pointers, which would pass for true.
    template <std::same_as<bool> Flag>
    EventValue(Flag value) : _value(value) {}
    template <class Number>
    requires(std::is_arithmetic_v<Number> && !std::is_same_v<Number, bool>) EventValue(Number value)
        : _value(static_cast<double>(value)) {}
    EventValue(const char* text) : _value(std::string(text)) {}
    EventValue(std::string text) : _value(std::move(text)) {}
    EventValue(Json data) : _value(std::move(data)) {}
    template <class T>
    requires std::is_base_of_v<Object, T> EventValue(std::shared_ptr<T> object)
        : _value(std::shared_ptr<Object>(std::move(object))) {}

    [[nodiscard]] bool isNone() const { return std::holds_alternative<std::monostate>(_value); }
    [[nodiscard]] std::optional<bool> flag() const { return as<bool>(); }
    [[nodiscard]] std::optional<double> number() const { return as<double>(); }
    [[nodiscard]] std::optional<std::string> text() const { return as<std::string>(); }
    [[nodiscard]] const Json* json() const { return std::get_if<Json>(&_value); }
    /// nullptr when it is no object or one of another class.
    template <class T = Object>
    [[nodiscard]] std::shared_ptr<T> object() const {
        const auto* object = std::get_if<std::shared_ptr<Object>>(&_value);
        return object ? std::dynamic_pointer_cast<T>(*object) : nullptr;
    }

    /// The same kind and the same value; objects are compared by identity.
    friend bool operator==(const EventValue&, const EventValue&) = default;

private:
    template <class T>
    [[nodiscard]] std::optional<T> as() const {
        const T* value = std::get_if<T>(&_value);
        return value ? std::optional<T>(*value) : std::nullopt;
    }

    std::variant<std::monostate, bool, double, std::string, Json, std::shared_ptr<Object>> _value;
};

/// The values of one event; those beyond the last are none. The bus shows its own, which live as long as the
/// event is on its way.
class EventValues {
public:
    EventValues() = default;
    explicit EventValues(std::span<const EventValue> values) : _values(values) {}
    EventValues(std::initializer_list<EventValue> values) : _kept(values), _values(_kept) {}
    EventValues(const EventValues&) = delete;
    EventValues& operator=(const EventValues&) = delete;

    [[nodiscard]] const EventValue& operator[](std::size_t index) const {
        static const EventValue none;
        return index < _values.size() ? _values[index] : none;
    }
    [[nodiscard]] std::size_t size() const { return _values.size(); }
    [[nodiscard]] auto begin() const { return _values.begin(); }
    [[nodiscard]] auto end() const { return _values.end(); }

private:
    std::vector<EventValue> _kept;
    std::span<const EventValue> _values;
};

}  // namespace quarlo
