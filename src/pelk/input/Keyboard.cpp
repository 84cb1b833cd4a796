#include "pelk/base/guard.h"
#include "pelk/base/letters.h"
#include "pelk/input/Input.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utext.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <utility>

namespace pelk {
namespace {

/// An emoji goes as a whole: it may be a person, a skin tone and a rocket. Elsewhere, as in Thai, a letter's
/// mark may be all that was mistyped.
std::size_t beginOfLastLetter(const std::string& text) {
    const std::size_t beginOfLastCodePoint = firstLetters(text, text.size() - 1).size();
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UText, UText* (*)(UText*)> bytes(
        utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error), utext_close);
    const std::unique_ptr<UBreakIterator, void (*)(UBreakIterator*)> letters(
        ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &error), ubrk_close);
    ubrk_setUText(letters.get(), bytes.get(), &error);
    if (U_FAILURE(error)) return beginOfLastCodePoint;
    ubrk_last(letters.get());
    const int begin = std::max(ubrk_previous(letters.get()), 0);
    const bool isEmoji = u_hasBinaryProperty(utext_char32At(bytes.get(), begin), UCHAR_EMOJI);
    return isEmoji ? static_cast<std::size_t>(begin) : beginOfLastCodePoint;
}

}  // namespace

void Keyboard::start(std::function<void(const std::string&)> onText,
                     std::function<void(const std::string&)> onReturn,
                     const std::optional<std::string>& initial) {
    if (!_exists) return;
    _onText = std::move(onText);
    _onReturn = std::move(onReturn);
    _open = true;
    if (initial) _text = *initial;
    reportText();
}

void Keyboard::stop() {
    _open = false;
    _text.clear();
    _onText = nullptr;
    _onReturn = nullptr;
}

void Keyboard::setText(const std::string& text) { _text = text; }

void Keyboard::typed(const std::string& text) {
    if (!_open || text.empty()) return;
    _text += text;
    reportText();
}

void Keyboard::erased() {
    if (!_open || _text.empty()) return;
    _text.resize(beginOfLastLetter(_text));
    reportText();
}

void Keyboard::returned() {
    if (!_open) return;
    // The listener may close the keyboard and with it itself, or begin the next text.
    const auto listener = _onReturn;
    const std::string text = std::exchange(_text, {});
    if (listener) guarded([&] { listener(text); });
}

void Keyboard::reportText() {
    // Copies: the listener may change the text, or close the keyboard and with it itself.
    const auto listener = _onText;
    const std::string text = _text;
    if (listener) guarded([&] { listener(text); });
}

}  // namespace pelk
