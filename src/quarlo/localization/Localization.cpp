/*
 * Looks up texts by key in one dictionary and keeps the texts already handed out up to date. The
 * first default of a key goes into the dictionary, and tables merged in later overwrite it. Live
 * texts belong to the `LocalizedString` copies that share them; `Localization` holds them weakly
 * and after a merge first rewrites them all, then calls their callbacks. A formatted live text
 * keeps its key and values, so it can be put together again from the new translation.
 */
#include "quarlo/localization/Localization.h"

#include "pelk/base/Log.h"
#include "pelk/base/findValue.h"

#include <algorithm>

namespace quarlo {

struct LocalizedString::Live {
    std::string key;
    std::string text;
    FormatValues values;
    std::vector<std::weak_ptr<std::function<void(const std::string&)>>> callbacks;

    void refresh(const std::optional<std::string>& translation) {
        if (translation) text = quarlo::format(*translation, values);
    }

    void tellCallbacks() {
        // A callback may add or drop others.
        const auto snapshot = callbacks;
        // A callback that an earlier one dropped in this round is skipped, and the lock keeps a
        // running one alive.
        for (const auto& waiting : snapshot) {
            if (const TextCallback callback = waiting.lock()) (*callback)(text);
        }
        std::erase_if(callbacks, [](const auto& callback) { return callback.expired(); });
    }
};

const std::string& LocalizedString::get() const { return _live ? _live->text : _plain; }

TextCallback LocalizedString::setCallback(std::function<void(const std::string&)> onChange) const {
    if (!_live) return nullptr;
    auto callback = std::make_shared<std::function<void(const std::string&)>>(std::move(onChange));
    std::erase_if(_live->callbacks, [](const auto& old) { return old.expired(); });
    // Held weakly: the caller has to keep the returned pointer, or the callback is never called.
    // It is called at each refresh, even if the text came out the same, but not now.
    _live->callbacks.push_back(callback);
    return callback;
}

void Localization::loadLocalization(const std::map<std::string, LanguageTable>& languages) {
    setLanguage(pelk::findValue(languages, _language).value_or(LanguageTable{}));
}

void Localization::setLanguage(const LanguageTable& table) {
    // Stores keys that nobody has asked for yet, too; a default given for them later has no
    // effect.
    for (const auto& [key, text] : table) _dictionary[key] = text;
    refresh();
}

std::optional<std::string> Localization::getTranslation(const std::string& key) const {
    return pelk::findValue(_dictionary, key);
}

LocalizedString Localization::setSafeTranslation(std::string_view key, std::string_view defaultText) {
    auto live = std::make_shared<LocalizedString::Live>();
    live->key = key;
    live->text = plainText(key, defaultText);
    return enter(std::move(live));
}

const std::string& Localization::plainText(std::string_view key, std::string_view defaultText) {
    if (key.empty()) {
        // The set remembers each text, so the same one is logged only the first time.
        const auto [text, isNew] = _withoutKey.emplace(defaultText);
        if (isNew) pelk::logLine(pelk::Severity::error, kClassName, "No key for the text: " + *text);
        return *text;
    }
    // Growing the map doesn't move its elements, so the reference stays valid, but `setLanguage`
    // may change the text behind it.
    return _dictionary.try_emplace(std::string(key), defaultText).first->second;
}

LocalizedString Localization::formatted(const LocalizedString& message, FormatValues values) {
    // Without a key there is nothing to look up again: the result is plain and keeps the present
    // texts of the values, even of live ones.
    if (!message._live) return format(message.get(), values);
    auto live = std::make_shared<LocalizedString::Live>();
    live->key = message._live->key;
    live->text = message._live->text;  // stays where the key has no text
    live->values = std::move(values);
    live->refresh(getTranslation(live->key));
    return enter(std::move(live));
}

LocalizedString Localization::enter(std::shared_ptr<LocalizedString::Live> live) {
    if (_liveTexts.size() >= _nextCleanup) {
        // This keeps the order of creation, on which `refresh` relies.
        std::erase_if(_liveTexts, [](const auto& text) { return text.expired(); });
        // Waiting for twice the survivors keeps cleanups rare: with 200 left the next comes at 400
        // entries, with 100 left at 256.
        _nextCleanup = std::max<std::size_t>(256, 2 * _liveTexts.size());
    }
    _liveTexts.push_back(live);
    LocalizedString text;
    text._live = std::move(live);
    return text;
}

void Localization::refresh() {
    // Strong pointers, so that no text dies during the walks. Callbacks may enter new texts in
    // `_liveTexts` meanwhile without disturbing them.
    std::vector<std::shared_ptr<LocalizedString::Live>> texts;
    for (const auto& waiting : _liveTexts) {
        if (auto text = waiting.lock()) texts.push_back(std::move(text));
    }
    // Texts that stand inside others are older than those, so one walk brings everything up to date.
    for (const auto& text : texts) text->refresh(getTranslation(text->key));
    // A walk of its own, so that a callback that reads other texts finds them all up to date.
    for (const auto& text : texts) text->tellCallbacks();
}

namespace {

/// The place after the brace that closes the one at `open`.
std::size_t endOfGroup(std::string_view message, std::size_t open) {
    int depth = 0;
    for (std::size_t i = open; i < message.size(); ++i) {
        if (message[i] == '{') ++depth;
        // Inner pairs are counted, so the group `{a{b}c}` ends at its last brace.
        if (message[i] == '}' && --depth == 0) return i + 1;
    }
    return std::string_view::npos;
}

}  // namespace

std::string format(std::string_view message, const FormatValues& values) {
    std::string result;
    while (true) {
        const std::size_t start = message.find("${");
        if (start == std::string_view::npos) return result.append(message);
        const std::size_t end = endOfGroup(message, start + 1);
        if (end == std::string_view::npos) {
            // A brace is missing in the text. The placeholders behind it still get their values.
            result.append(message.substr(0, start + 2));
            message.remove_prefix(start + 2);
            continue;
        }

        // The 3 stands for `${` and `}`: in "Lv ${n}!" start is 3 and end is 7, which leaves one
        // character for the name.
        const std::string_view name = message.substr(start + 2, end - start - 3);
        const auto value = std::ranges::find(values, name, &FormatValue::name);
        result.append(message.substr(0, start));
        // Values go straight into the result, so placeholders inside them are not replaced.
        result.append(value == values.end() ? message.substr(start, end - start)
                                            : std::string_view(value->value.get()));
        message.remove_prefix(end);
    }
}

LocalizedString format(const LocalizedString& message, FormatValues values) {
    return localization().formatted(message, std::move(values));
}

}  // namespace quarlo
