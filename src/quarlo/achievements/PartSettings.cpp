/*
 * Reads the settings of one part and collects its mistakes instead of stopping at the first.
 * Whatever is read passes through find, which notes the key as known; finish then reports the keys
 * that nobody asked for. So finish has to come after the last read, or good keys count as unknown.
 * The JSON is held by reference and must outlive the object.
 */
#include "quarlo/achievements/PartSettings.h"

#include <utility>

namespace quarlo {

PartSettings::PartSettings(const pelk::Json& settings, std::string place)
    : _settings(settings), _place(std::move(place)) {}

const pelk::Json* PartSettings::find(std::string_view key) {
    _known.emplace(key);
    return pelk::findMember(_settings, key);
}

// A key that is there but gave no value has the wrong form; a missing one is no mistake here.
template <class Value>
std::optional<Value> PartSettings::inForm(std::string_view key, std::optional<Value> value) {
    const pelk::Json* found = find(key);
    if (found && !value) refuse(key, "has the wrong form: " + found->dump());
    return value;
}

std::optional<double> PartSettings::number(std::string_view key) {
    return inForm(key, pelk::readNumber(_settings, key));
}
std::optional<std::string> PartSettings::text(std::string_view key) {
    return inForm(key, pelk::readText(_settings, key));
}
bool PartSettings::flag(std::string_view key) {
    return inForm(key, pelk::readBool(_settings, key)).value_or(false);
}

// The 0 after a mistake only fills the gap, as the part is dropped.
double PartSettings::requiredNumber(std::string_view key) {
    if (!find(key)) refuse(key, "is missing");
    return number(key).value_or(0);
}
std::string PartSettings::requiredText(std::string_view key) {
    if (!find(key)) refuse(key, "is missing");
    return text(key).value_or("");
}

void PartSettings::refuse(std::string_view key, const std::string& problem) {
    _mistakes.push_back(_place + ", " + std::string(key) + ": " + problem);
}

std::vector<std::string> PartSettings::finish() {
    if (!_settings.is_object()) return {_place + ": is no object"};
    for (const auto& [key, value] : _settings.items()) {
        if (!_known.contains(key)) refuse(key, "is no setting of this kind");
    }
    return std::exchange(_mistakes, {});
}

}  // namespace quarlo
