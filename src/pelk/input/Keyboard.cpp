#include "pelk/base/guard.h"
#include "pelk/base/letters.h"
#include "pelk/input/Input.h"

#include <utility>

namespace pelk {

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
    std::size_t end = _text.size() - 1;
    while (end > 0 && continuesLetter(_text[end])) --end;
    _text.resize(end);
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
