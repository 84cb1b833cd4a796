#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <cstddef>
#include <functional>
#include <string>

namespace vandrel {

/// Where the player types a message. It grows to three lines, and then tells how many letters are left.
class ChatField {
public:
    /// The longest message, in bytes.
    static constexpr std::size_t MAX_SYMBOLS_PER_MESSAGE = 75;
    /// How much the field grows with each line, in units of `chatMethod`.
    static constexpr double lineHeight = 40;
    struct Callbacks {
        /// Returns whether the message was taken; otherwise it stays in the field.
        std::function<bool(const std::string& text)> onSend;
        std::function<void(int lines)> onResize;
    };
    /// `panel` has the field's slots, and a skin for each number of lines.
    ChatField(quarlo::UIElement& screen, quarlo::Rig& panel, Callbacks callbacks);

    void send();
    /// Closes the keyboard.
    void close() { _keyboard.stop(); }

private:
    void type();
    void hearText(const std::string& text);
    void fit();

    quarlo::Rig& _panel;
    Callbacks _callbacks;
    ScreenKeyboard _keyboard;
    std::string _text;
    int _lines = 1;
};

}  // namespace vandrel
