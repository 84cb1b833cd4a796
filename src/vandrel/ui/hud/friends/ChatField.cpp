#include "vandrel/ui/hud/friends/ChatField.h"

#include "pelk/Platform.h"
#include "quarlo/base/strings.h"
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
constexpr double lineHeight = 40;
constexpr const char *field = "TYPE_HERE", *counter = "X_NUMBER_OF_SYMBOLS_LEFT";

int countLines(const Rig& panel) {
    const SlotTextBox* box = panel.getTextBox(field);
    if (!box) return 1;
    // The measured height isn't a whole number of lines: accents and letters below the line add up to half a
    // line.
    const double lines = box->getStringSize().height / unpacker().unpack(chatMethod, lineHeight);
    return std::clamp(static_cast<int>(std::lround(lines)), 1, mostLines);
}

}  // namespace

ChatField::ChatField(UIElement& screen, Rig& panel, Callbacks callbacks)
    : _panel(panel),
      _callbacks(std::move(callbacks)),
      _keyboard(screen, ScreenKeyboard::TapBeside::pressesToo) {
    _panel.onTap("chat_input_clickable", [this] { type(); });
    _panel.onTap("send", [this] { send(); });
}

void ChatField::type() {
    _keyboard.start([this](const std::string& text) { hearText(text); }, [this](const auto&) { send(); },
                    _text);
}

void ChatField::hearText(const std::string& text) {
    if (text.size() > MAX_SYMBOLS_PER_MESSAGE) return pelk::platform().keyboard.setText(_text);
    _text = text;
    showText();
}

void ChatField::showText() {
    if (SlotTextBox* box = _panel.getTextBox(field)) box->setWordBreak(pelk::WordBreak::anywhere);
    _panel.setString(field, _text);
    // An emptied field keeps its size until the next letter.
    resize(_text.empty() ? _lines : countLines(_panel));
}

void ChatField::resize(int lines) {
    const auto left = std::to_string(MAX_SYMBOLS_PER_MESSAGE - _text.size());
    _panel.setString(counter, lines == mostLines
                                  ? format(tr("CHAT_SYMBOLS_LEFT", "${symbols_left} symbols left"),
                                           {{"symbols_left", left}})
                                  : LocalizedString());
    if (std::exchange(_lines, lines) == lines) return;
    _panel.setSkin("chat_" + std::to_string(lines) + "_line");
    _callbacks.onResize(lines);
}

void ChatField::send() {
    _keyboard.stop();
    if (!trim(_text).empty() && !_callbacks.onSend(_text)) return;
    _text.clear();
    resize(1);
    _panel.setString(field, tr("CHAT_TYPE_HERE", "Type here..."));
    offerReturned();
}

void ChatField::takeBack(const std::string& text) {
    _returned.push_back(text);
    offerReturned();
}

void ChatField::offerReturned() {
    if (!_text.empty() || _returned.empty()) return;
    _text = std::move(_returned.front());
    _returned.pop_front();
    // The player may be about to type.
    pelk::platform().keyboard.setText(_text);
    showText();
}

}  // namespace vandrel
