#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace quarlo {

/// What the tables say of a part of a quest. It remembers what was read: whatever is left over is misspelt.
/// A part whose settings have a mistake isn't used, so it may be made from anything.
class PartSettings {
public:
    /// `place` is where they stand, for whoever edits them: "quests.json, buildgym".
    PartSettings(const pelk::Json& settings, std::string place);

    [[nodiscard]] const std::string& place() const { return _place; }

    // Nothing when it is missing. Another form is a mistake.
    [[nodiscard]] std::optional<double> number(std::string_view key);
    [[nodiscard]] std::optional<std::string> text(std::string_view key);
    [[nodiscard]] bool flag(std::string_view key);  ///< false when it is missing
    [[nodiscard]] const pelk::Json* find(std::string_view key);
    /// It may be there, but means nothing to this part.
    void allow(std::string_view key) { _known.emplace(key); }

    [[nodiscard]] double requiredNumber(std::string_view key);
    [[nodiscard]] std::string requiredText(std::string_view key);

    void refuse(std::string_view key, const std::string& problem);

    /// Call it when all was read: every mistake with its place.
    [[nodiscard]] std::vector<std::string> finish();

private:
    template <class Value>
    std::optional<Value> inForm(std::string_view key, std::optional<Value> value);

    const pelk::Json& _settings;
    std::string _place;
    std::set<std::string, std::less<>> _known;
    std::vector<std::string> _mistakes;
};

}  // namespace quarlo
