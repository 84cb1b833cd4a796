#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <cstddef>
#include <functional>
#include <string>

namespace vandrel {

/// Where the player types a message. It grows to three lines. With the third, or when the text is full, it
/// tells how many letters are left; what is too long is cut.
class ChatField {
public:
    /// The longest message, in bytes.
    static constexpr std::size_t MAX_SYMBOLS_PER_MESSAGE = 75;
    /// How much the field grows with each line, in units of `chatMethod`.
    static constexpr double lineHeight = 40;
    struct Callbacks {
        std::function<void(const std::string& text)> onSend;
        std::function<void(int lines)> onResize;
    };
    /// `panel` has the field's slots, and a skin for each number of lines. `text` outlives the field, so that
    /// the player can go on with it later.
    ChatField(quarlo::UIElement& screen, quarlo::Rig& panel, std::string& text, Callbacks callbacks);

    void send();
    /// Closes the keyboard.
    void close() { _keyboard.stop(); }

private:
    void type();
    void hearText(const std::string& text);
    void showText();

    quarlo::Rig& _panel;
    std::string& _text;
    Callbacks _callbacks;
    ScreenKeyboard _keyboard;
    int _lines = 1;
    bool _isTyping = false;
};

}  // namespace vandrel
