#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <memory>
#include <string>

namespace vandrel {

/// Takes a code from the player and gives what it is worth.
class RedeemController : public std::enable_shared_from_this<RedeemController> {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.RedeemController";

    static void open();
    RedeemController();

private:
    /// Each has its own colour.
    struct STATUS {
        static constexpr const char* GREEN = "STATUS_GREEN_COLOUR";
        static constexpr const char* NEUTRAL = "STATUS_NEUTRAL_COLOUR";
        static constexpr const char* RED = "STATUS_RED_COLOUR";
    };

    void close();
    void openKeyboard();
    void closeKeyboard();
    void send();
    void hear(const RedeemReply& reply);
    void setCode(const std::string& code);
    void setStatus(const char* color, const quarlo::LocalizedString& text);

    std::shared_ptr<quarlo::UIElement> _view, _keyboardCatcher;
    std::shared_ptr<quarlo::Rig> _panel;
    std::string _code;
};

}  // namespace vandrel
