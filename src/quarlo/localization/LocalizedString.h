#pragma once

#include "quarlo/base/textOf.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quarlo {

struct FormatValue;
using FormatValues = std::vector<FormatValue>;

/// Holds a callback: it is called for as long as this lives.
using TextCallback = std::shared_ptr<std::function<void(const std::string&)>>;

/// A text on the screen. Made by `tr` it is live: when a new dictionary arrives it changes and tells those
/// who show it. Copies are the same text. Plain texts and numbers fit in too; they never change.
class LocalizedString {
public:
    LocalizedString() = default;
    LocalizedString(std::string text) : _plain(std::move(text)) {}
    LocalizedString(std::string_view text) : _plain(text) {}
    LocalizedString(const char* text) : _plain(text) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    LocalizedString(Number number) : _plain(textOf(number)) {}

    [[nodiscard]] const std::string& get() const;
    operator const std::string&() const { return get(); }

    /// Whether the text can change while it is shown.
    [[nodiscard]] bool isLocalizedString() const { return _live != nullptr; }
    /// Calls back with the new text after every change.
    [[nodiscard]] TextCallback setCallback(std::function<void(const std::string&)> onChange) const;

private:
    friend class Localization;
    struct Live;

    std::string _plain;
    std::shared_ptr<Live> _live;
};

struct FormatValue {
    std::string name;
    LocalizedString value;
};

/// Replaces each `${name}` by the value of that name. Those without a value stay as they are.
///
///     format("Level ${level}", {{"level", 3}})
[[nodiscard]] std::string format(std::string_view message, const FormatValues& values);
[[nodiscard]] inline std::string format(const char* message, const FormatValues& values) {
    return format(std::string_view(message), values);
}
[[nodiscard]] inline std::string format(const std::string& message, const FormatValues& values) {
    return format(std::string_view(message), values);
}
/// A live text of its own, so that one message can be shown with several values.
[[nodiscard]] LocalizedString format(const LocalizedString& message, FormatValues values);

}  // namespace quarlo
