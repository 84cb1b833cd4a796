#include "pelk/base/guard.h"
#include "pelk/base/letters.h"
#include "pelk/input/Input.h"

namespace pelk {

void Keyboard::start(std::function<void(const std::string&)> onText,
                     std::function<void(const std::string&)> onReturn, const std::string& initial) {
    if (!_exists) return;
    _onText = std::move(onText);
    _onReturn = std::move(onReturn);
    _open = true;
    _text = initial;
    report(_onText);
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
    report(_onText);
}

void Keyboard::erased() {
    if (!_open || _text.empty()) return;
    std::size_t end = _text.size() - 1;
    while (end > 0 && continuesLetter(_text[end])) --end;
    _text.resize(end);
    report(_onText);
}

void Keyboard::returned() {
    if (_open) report(_onReturn);
}

void Keyboard::report(const std::function<void(const std::string&)>& listener) {
    // Copies: the listener may change the text, or close the keyboard and with it itself.
    const auto call = listener;
    const std::string text = _text;
    if (call) guarded([&] { call(text); });
}

}  // namespace pelk
