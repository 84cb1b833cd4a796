#include "vandrel/ui/hud/friends/ChatField.h"

#include "pelk/Platform.h"
#include "pelk/base/letters.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr int mostLines = 3;
constexpr const char *field = "TYPE_HERE", *counter = "X_NUMBER_OF_SYMBOLS_LEFT";

int countLines(const Rig& panel) {
    const SlotTextBox* box = panel.getTextBox(field);
    if (!box || box->getString().empty()) return 1;
    // The measured height isn't a whole number of lines: accents and letters below the line add up to half a
    // line.
    const double lines = box->getStringSize().height / unpacker().unpack(chatMethod, ChatField::lineHeight);
    return std::clamp(static_cast<int>(std::lround(lines)), 1, mostLines);
}

}  // namespace

ChatField::ChatField(UIElement& screen, Rig& panel, std::string& text, Callbacks callbacks)
    : _panel(panel), _text(text), _callbacks(std::move(callbacks)), _keyboard(screen) {
    _panel.onTap("chat_input_clickable", [this] { type(); });
    _panel.onTap("send", [this] { send(); });
    // Its height is known once it shows.
    _panel.addStateCallback(Rig::State::show, [this](SkeletonObject&) { showText(); });
}

void ChatField::type() {
    _keyboard.start([this](const std::string& text) { hearText(text); }, [this](const auto&) { send(); },
                    _text);
}

void ChatField::hearText(const std::string& text) {
    _text = pelk::firstLetters(text, MAX_SYMBOLS_PER_MESSAGE);
    if (_text != text) pelk::platform().keyboard.setText(_text);
    _isTyping = true;
    showText();
}

void ChatField::showText() {
    if (SlotTextBox* box = _panel.getTextBox(field)) box->setWordBreak(pelk::WordBreak::anywhere);
    _panel.setString(
        field, _text.empty() && !_isTyping ? tr("CHAT_TYPE_HERE", "Type here...") : LocalizedString(_text));
    const int lines = countLines(_panel);
    const std::size_t left = MAX_SYMBOLS_PER_MESSAGE - _text.size();
    _panel.setString(counter, lines == mostLines || left == 0
                                  ? format(tr("CHAT_SYMBOLS_LEFT", "${symbols_left} symbols left"),
                                           {{"symbols_left", std::to_string(left)}})
                                  : LocalizedString());
    if (std::exchange(_lines, lines) == lines) return;
    _panel.setSkin("chat_" + std::to_string(lines) + "_line");
    _callbacks.onResize(lines);
}

void ChatField::send() {
    _keyboard.stop();
    _isTyping = false;
    const std::string text = std::exchange(_text, "");
    showText();
    if (!text.empty()) _callbacks.onSend(text);
}

}  // namespace vandrel
