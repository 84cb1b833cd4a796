#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace quarlo {

/// Translation key to text.
using LanguageTable = std::map<std::string, std::string>;

/// The dictionary, and the live texts that follow it.
class Localization {
public:
    static constexpr const char* kClassName = "quarlo.localization.Localization";

    /// Languages by their codes. Live texts refresh also when the current language is not among them.
    void loadLocalization(const std::map<std::string, LanguageTable>& languages);
    /// Keys that the table lacks keep their texts.
    void setLanguage(const LanguageTable& table);
    [[nodiscard]] std::optional<std::string> getTranslation(const std::string& key) const;

    // What `tr` and `trPlain` do.
    [[nodiscard]] LocalizedString setSafeTranslation(std::string_view key, std::string_view defaultText);
    [[nodiscard]] const std::string& plainText(std::string_view key, std::string_view defaultText);
    [[nodiscard]] LocalizedString formatted(const LocalizedString& message, FormatValues values);

private:
    LocalizedString enter(std::shared_ptr<LocalizedString::Live> live);
    void refresh();

    std::string _language = "en";
    std::unordered_map<std::string, std::string> _dictionary;
    std::set<std::string> _withoutKey;  // which no language can change
    std::vector<std::weak_ptr<LocalizedString::Live>> _liveTexts;
    std::size_t _nextCleanup = 256;
};

[[nodiscard]] Localization& localization();

/// The text that the player sees for this key: the default until a translation arrives. The first default
/// given for a key is the one that counts. The note is for translators.
[[nodiscard]] inline LocalizedString tr(std::string_view key, std::string_view defaultText,
                                        [[maybe_unused]] std::string_view note = {}) {
    return localization().setSafeTranslation(key, defaultText);
}

/// The text of `tr` as a plain string, for what is made anew often and needs no refresh.
[[nodiscard]] inline std::string trPlain(std::string_view key, std::string_view defaultText,
                                         [[maybe_unused]] std::string_view note = {}) {
    return localization().plainText(key, defaultText);
}

}  // namespace quarlo
