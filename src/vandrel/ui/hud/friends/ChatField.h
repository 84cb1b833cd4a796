#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <cstddef>
#include <deque>
#include <functional>
#include <string>

namespace vandrel {

/// Where the player types a message. It grows to three lines, and with the third it tells how many letters
/// are left. What is too long isn't taken.
class ChatField {
public:
    /// The longest message, in bytes.
    static constexpr std::size_t MAX_SYMBOLS_PER_MESSAGE = 75;
    struct Callbacks {
        /// False when the text can't be sent now: then it stays in the field.
        std::function<bool(const std::string& text)> onSend;
        std::function<void(int lines)> onResize;
    };
    /// `panel` has the field's slots, and a skin for each number of lines.
    ChatField(quarlo::UIElement& screen, quarlo::Rig& panel, Callbacks callbacks);

    /// Puts a text back that the server didn't take. Where the player has typed another one, it waits until
    /// that is sent.
    void takeBack(const std::string& text);

private:
    void type();
    void hearText(const std::string& text);
    void showText();
    void resize(int lines);
    void send();
    void offerReturned();

    quarlo::Rig& _panel;
    Callbacks _callbacks;
    ScreenKeyboard _keyboard;
    std::string _text;
    std::deque<std::string> _returned;  ///< what the server didn't take, the oldest first
    int _lines = 1;
};

}  // namespace vandrel
