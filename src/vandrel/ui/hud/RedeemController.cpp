#include "vandrel/ui/hud/RedeemController.h"

#include "pelk/Platform.h"
#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/ui/pressable.h"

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
              // In front of all lies what puts the keyboard away, wherever one taps.
              .children = {layout(),
                           {.id = "dismissKeyboard",
                            .size = renderService().getWindowSize(),
                            .depth = 1000000}}}),
      _keyboardCatcher(view().getElementById("dismissKeyboard")) {
    onTap("input_code_clickable", [this] { openKeyboard(); });
    onTap("ok", [this] {
        if (tables().services.redeemCodesEnabled) send();
    });
    _keyboardCatcher->onClick = [this](const auto&) { closeKeyboard(); };
    events().addEventHandler(*this, {CodeAnswered::name});
}

void RedeemController::hide() {
    closeKeyboard();
    Screen::hide();
}

void RedeemController::openKeyboard() {
    setCode("");
    _keyboardCatcher->setTouchable(true);
    const std::weak_ptr open = std::static_pointer_cast<RedeemController>(shared_from_this());
    pelk::platform().keyboard.start(
        [open](const std::string& text) {
            if (const auto popup = open.lock()) popup->setCode(text);
        },
        [open](const std::string&) {
            const auto popup = open.lock();
            if (!popup) return;
            popup->send();
            popup->closeKeyboard();
        });
}

void RedeemController::closeKeyboard() {
    pelk::platform().keyboard.stop();
    _keyboardCatcher->setTouchable(false);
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
    sendCode(code);
}

void RedeemController::handleEvent(const Event& event) {
    setCode("");
    if (const auto* answer = event.as<CodeAnswered>())
        setStatus(answer->isGood ? STATUS::GREEN : STATUS::RED, answer->text);
}

void RedeemController::setCode(const std::string& code) {
    _code = code;
    panel().setString("CODE", code);
}

void RedeemController::setStatus(const char* color, const LocalizedString& text) {
    for (const char* status : {STATUS::GREEN, STATUS::NEUTRAL, STATUS::RED}) panel().setString(status, "");
    panel().setString(color, text);
}

}  // namespace vandrel
