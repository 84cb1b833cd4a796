#pragma once

#include "pelk/base/Json.h"
#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/GameText.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace vandrel {

/// What a number of the server may be. Nothing in the game costs, lasts or counts less than nothing.
struct NumberRange {
    double least = 0;
    double most = 1e9;
};

/// An entry of the server's configuration on its way into a record. Nothing changes before `apply`, and
/// nothing at all when one of its values can't be used: half of a new price list is worse than the old one.
///
/// Numbers may be written as text. An empty text counts as missing.
class ServerRow {
public:
    static constexpr const char* kClassName = "vandrel.config.server.ServerRow";

    /// `section` names the list in the log.
    ServerRow(const pelk::Json& fields, std::string_view section);

    [[nodiscard]] const std::string& id() const { return _id; }
    /// All fields, for values that have a form of their own.
    [[nodiscard]] const pelk::Json& fields() const { return _fields; }

    template <class Number>
    void number(std::string_view field, Number& target, std::type_identity_t<Number> whenMissing,
                NumberRange range = {});
    /// Reads a text; when it is missing the target stays.
    void text(std::string_view field, std::string& target);
    /// The text is its own key for translations.
    void text(std::string_view field, GameText& target);
    /// Reads one word of a few. `named` finds what it stands for; another word is refused.
    template <class Kind>
    void kind(std::string_view field, Kind& target, std::optional<Kind> (*named)(std::string_view));
    /// The server's switches are the texts "true" and "false".
    void isOn(std::string_view field, bool& target);
    /// Ids that the catalogue lacks are left out, each with a line in the log; a missing list is empty.
    template <class Record>
    void ids(std::string_view field, std::vector<std::string>& target, const Catalogue<Record>& catalogue);
    void ids(std::string_view field, std::vector<std::string>& target);

    void refuse(std::string_view field, std::string_view problem);
    /// Whether the values were good and are now where they belong.
    [[nodiscard]] bool apply();

private:
    [[nodiscard]] std::optional<double> readNumber(std::string_view field, NumberRange range, bool isWhole);
    [[nodiscard]] std::vector<std::string> readIds(std::string_view field);
    void log(std::string_view field, std::string_view problem) const;

    template <class T>
    struct Plain {
        using Type = T;
    };
    template <class T>
    struct Plain<std::optional<T>> {
        using Type = T;
    };

    const pelk::Json& _fields;
    std::string _section, _id;
    std::vector<std::function<void()>> _changes;
    bool _isGood = true;
};

/// Hands each entry of a list of the configuration to `merge`. A section that isn't there has none.
void forEachRow(const pelk::Json& configuration, std::string_view section,
                const std::function<void(ServerRow& row)>& merge);

template <class Number>
void ServerRow::number(std::string_view field, Number& target, std::type_identity_t<Number> whenMissing,
                       NumberRange range) {
    using Value = typename Plain<Number>::Type;
    const std::optional<double> sent = readNumber(field, range, std::is_integral_v<Value>);
    const Number value = sent ? Number(static_cast<Value>(*sent)) : whenMissing;
    _changes.push_back([&target, value] { target = value; });
}

template <class Kind>
void ServerRow::kind(std::string_view field, Kind& target, std::optional<Kind> (*named)(std::string_view)) {
    const std::string sent = pelk::readText(_fields, field).value_or("");
    const std::optional<Kind> kind = named(sent);
    if (!kind) return refuse(field, "can't be \"" + sent + '"');
    _changes.push_back([&target, kind] { target = *kind; });
}

template <class Record>
void ServerRow::ids(std::string_view field, std::vector<std::string>& target,
                    const Catalogue<Record>& catalogue) {
    std::vector<std::string> sent = readIds(field);
    std::erase_if(sent, [&](const std::string& id) {
        if (!catalogue.contains(id)) log(field, "names what does not exist: " + id);
        return !catalogue.contains(id);
    });
    _changes.push_back([&target, sent = std::move(sent)] { target = sent; });
}

}  // namespace vandrel
