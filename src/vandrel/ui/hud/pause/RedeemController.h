#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <string>

namespace vandrel {

/// Takes a code from the player and tells what it is worth.
class RedeemController : public Screen, public quarlo::EventHandler {
public:
    RedeemController();
    void hide() override;
    /// As far as it is typed.
    [[nodiscard]] const std::string& getCode() const { return _code; }
    /// The server has answered.
    void handleEvent(const quarlo::Event& event) override;

private:
    /// The panel has a text of its own for each colour; only one is filled.
    struct STATUS {
        static constexpr const char* GREEN = "STATUS_GREEN_COLOUR";
        static constexpr const char* NEUTRAL = "STATUS_NEUTRAL_COLOUR";
        static constexpr const char* RED = "STATUS_RED_COLOUR";
    };

    void send();
    void setCode(const std::string& code);
    void clearStatus();
    void setStatus(const char* color, const quarlo::LocalizedString& text);

    std::string _code;
    bool _isAnswered = false;
    ScreenKeyboard _keyboard;
};

}  // namespace vandrel
