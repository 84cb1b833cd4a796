#include "vandrel/ui/hud/pause/RedeemController.h"

#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr std::size_t codeLength = 6;

UIDescription layout() {
    return popupPanel(
        {.file = "ui/popups/popup_redeem_code.json",
         .strings = {{"CODE", ""},
                     {"STATUS_GREEN_COLOUR", ""},
                     {"STATUS_NEUTRAL_COLOUR", ""},
                     {"STATUS_RED_COLOUR", ""},
                     {"POPUP_REDEEM_CODE_TITLE", tr("POPUP_REDEEM_CODE_TITLE", "Redeem code")},
                     {"CODE_DESCRIPTION", tr("POPUP_REDEEM_CODE_DESC", "Enter redeem code")},
                     {"BTN_OK", tr("OK", "OK")}},
         .textboxscale = {{"STATUS_GREEN_COLOUR", {5, 3}},
                          {"STATUS_NEUTRAL_COLOUR", {5, 3}},
                          {"STATUS_RED_COLOUR", {5, 3}}},
         .highlighting = {closeButton(), pressableArea("ok", {"ok_icon", "ok_button", "ok_additive"})}},
        "redeem");
}

}  // namespace

RedeemController::RedeemController()
    : Screen({.name = "Redeem Popup",
              .stack = Stack::windows,
              .backdrop = Backdrop::small,
              .children = {layout()}}),
      _keyboard(view()) {
    onTap("input_code_clickable", [this] {
        _keyboard.start(
            [this](const std::string& text) {
                setCode(text);
                // What was said of the last code isn't true of this one.
                if (!text.empty()) clearStatus();
            },
            [this](const std::string&) { send(); });
    });
    onTap("ok", [this] {
        if (tables().services.redeemCodesEnabled) send();
    });
    events().addEventHandler(*this, {CodeAnswered::name});
}

void RedeemController::hide() {
    _keyboard.stop();
    Screen::hide();
}

void RedeemController::send() {
    const std::string code = _code;
    if (code.size() != codeLength || trim(code).empty()) {
        setStatus(STATUS::RED, trim(code).empty()
                                   ? tr("REDEEM_CODE_ERROR_EMPTY", "Redeem code can not be empty")
                                   : tr("REDEEM_CODE_ERROR_LENGTH", "Redeem code must be 6 chars in length"));
        return setCode("");
    }
    setStatus(STATUS::NEUTRAL, tr("REDEEM_CODE_VERIFYING", "Verifying redeem code..."));
    _isAnswered = false;
    sendCode(code);
}

void RedeemController::handleEvent(const Event& event) {
    // An impatient finger has sent the code twice, and the second answer says that it is used.
    if (std::exchange(_isAnswered, true)) return;
    setCode("");
    if (const auto* answer = event.as<CodeAnswered>())
        setStatus(answer->isGood ? STATUS::GREEN : STATUS::RED, answer->text);
}

void RedeemController::setCode(const std::string& code) {
    _code = code;
    panel().setString("CODE", code);
}

void RedeemController::clearStatus() {
    for (const char* status : {STATUS::GREEN, STATUS::NEUTRAL, STATUS::RED}) panel().setString(status, "");
}

void RedeemController::setStatus(const char* color, const LocalizedString& text) {
    clearStatus();
    panel().setString(color, text);
}

}  // namespace vandrel
