#pragma once

#include "quarlo/achievements/PartSettings.h"
#include "vandrel/config/reading/tableValues.h"

#include <optional>
#include <string>

namespace vandrel {

/// A setting in a form that other tables have, too, such as a cell. Nothing when it is missing.
template <class Value>
[[nodiscard]] std::optional<Value> readSetting(quarlo::PartSettings& settings, const char* key) {
    const Json* found = settings.find(key);
    Value value{};
    if (!found) return std::nullopt;
    if (readValue(*found, value)) return value;
    settings.refuse(key, "has the wrong form: " + found->dump());
    return std::nullopt;
}

template <class Value>
[[nodiscard]] Value requiredSetting(quarlo::PartSettings& settings, const char* key) {
    if (!settings.find(key)) settings.refuse(key, "is missing");
    return readSetting<Value>(settings, key).value_or(Value());
}

/// Who waits for what no table has waits for ever.
template <class Table>
void expectIn(const Table& table, const std::string& id, quarlo::PartSettings& settings, const char* key) {
    if (!table.contains(id)) settings.refuse(key, "names what does not exist: " + id);
}
/// The id of something in the table. Nothing when the setting is missing.
template <class Table>
[[nodiscard]] std::optional<std::string> readId(const Table& table, quarlo::PartSettings& settings,
                                                const char* key) {
    std::optional<std::string> id = settings.text(key);
    if (id) expectIn(table, *id, settings, key);
    return id;
}

}  // namespace vandrel
