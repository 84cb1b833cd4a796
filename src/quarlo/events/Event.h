#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>

namespace quarlo {

/// What the tables of quests can compare with an event's first value.
using EventArgument = std::variant<std::monostate, bool, double, std::string>;

/// An event that brings values is a plain struct, which whoever fires and whoever hears it name alike. Tables
/// and saves know it by its text:
///
///     struct StartBuilding {
///         static constexpr const char* name = "StartBuilding";
///         std::string structure;
///         [[nodiscard]] quarlo::EventArgument argument() const { return structure; }
///     };
///
/// `argument` is there when the first value is a flag, a number or a text, so that a quest can wait for one.
template <class E>
concept EventWithValues = requires {
    { E::name } -> std::convertible_to<std::string_view>;
};

/// An event on its way to those who hear it: a name alone, or a struct, which must live as long.
class Event {
public:
    template <std::convertible_to<std::string_view> Name>
    Event(const Name& name) : _name(name) {}
    template <EventWithValues E>
    Event(const E& values)
        : _name(E::name), _values(&values), _type(&typeid(E)), _argumentOf(&Event::argumentOf<E>) {}
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    [[nodiscard]] std::string_view getName() const { return _name; }
    /// The event's values; nullptr when it is another event.
    template <EventWithValues E>
    [[nodiscard]] const E* as() const {
        return _type && *_type == typeid(E) ? static_cast<const E*>(_values) : nullptr;
    }
    [[nodiscard]] EventArgument getArgument() const {
        return _values ? _argumentOf(_values) : EventArgument();
    }

    friend bool operator==(const Event& event, std::string_view name) { return event._name == name; }

private:
    template <class E>
    static EventArgument argumentOf([[maybe_unused]] const void* values) {
        if constexpr (requires(const E& event) { event.argument(); }) {
            return static_cast<const E*>(values)->argument();
        } else {
            return {};
        }
    }

    std::string_view _name;
    const void* _values = nullptr;
    const std::type_info* _type = nullptr;
    EventArgument (*_argumentOf)(const void* values) = nullptr;
};

}  // namespace quarlo
