#pragma once

#include "vandrel/ui/Screen.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <memory>
#include <string>

namespace vandrel {

/// Takes a code from the player and gives what it is worth.
class RedeemController : public Screen {
public:
    RedeemController();
    void hide() override;

private:
    /// Each has its own colour.
    struct STATUS {
        static constexpr const char* GREEN = "STATUS_GREEN_COLOUR";
        static constexpr const char* NEUTRAL = "STATUS_NEUTRAL_COLOUR";
        static constexpr const char* RED = "STATUS_RED_COLOUR";
    };

    void openKeyboard();
    void closeKeyboard();
    void send();
    void hear(const RedeemReply& reply);
    void setCode(const std::string& code);
    void setStatus(const char* color, const quarlo::LocalizedString& text);

    std::shared_ptr<quarlo::UIElement> _keyboardCatcher;
    std::string _code;
};

}  // namespace vandrel
