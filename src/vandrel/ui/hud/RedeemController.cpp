#include "vandrel/ui/hud/RedeemController.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/player/redeem.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/pressable.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const kMethod = "popups";
constexpr std::size_t kCodeLength = 6;

UIDescription layout() {
    return {.id = "redeem_menu",
            .size = renderService().getWindowSize(),
            .children = {
                {.id = "bg_popup",
                 .position = {center, center},
                 .depth = 200,
                 .blur = true,
                 .method = kMethod,
                 .rig = rig({.file = "ui/popups/popup_background_mask.json",
                             .skin = "small",
                             .animations = {{"idle", "animation"}}})},
                {.id = "redeem",
                 .position = {center, center},
                 .depth = 200,
                 .method = kMethod,
                 .rig = rig(
                     {.file = "ui/popups/popup_redeem_code.json",
                      .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}},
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
                      .highlighting = {pressable("cancel", {"cancel_icon"}),
                                       {.tappable = {"ok"},
                                        .highlight = {"ok_additive"},
                                        .zoom = {"ok_icon", "ok_button", "ok_additive"},
                                        .sound = {"click"}}}})},
                // In front of all, so that a tap anywhere puts the keyboard away.
                {.id = "dismissKeyboard", .size = renderService().getWindowSize(), .depth = 1000000},
            }};
}

}  // namespace

void RedeemController::open() {
    const auto popup = std::make_shared<RedeemController>();
    audioService().playSound("popup_open");
    // The stack shows the view and, with it, holds the whole box.
    uiController().getWindowController().push({popup, popup->_view.get()});
}

RedeemController::RedeemController()
    : _view(UIFactory().createUI(layout())),
      _keyboardCatcher(_view->getElementById("dismissKeyboard")),
      _panel(_view->getElementById<Rig>("redeem")) {
    _view->analyticsScreen = "Redeem Popup";
    _panel->initDefaultShow();
    _panel->initDefaultHide();
    _panel->onTap("input_code_clickable", [this] { openKeyboard(); });
    _panel->onTap("ok", [this] {
        if (tables().services.redeemCodesEnabled) send();
    });
    _panel->onTap("cancel", [this] { close(); });
    _keyboardCatcher->onClick = [this](const auto&) { closeKeyboard(); };
}

void RedeemController::close() {
    const auto keptAlive = shared_from_this();
    closeKeyboard();
    audioService().playSound("popup_close");
    uiController().getWindowController().remove(*_view);
}

void RedeemController::openKeyboard() {
    setCode("");
    _keyboardCatcher->setTouchable(true);
    const std::weak_ptr<RedeemController> open = weak_from_this();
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
    if (code.size() != kCodeLength || trim(code).empty()) {
        setStatus(STATUS::RED, trim(code).empty()
                                   ? tr("REDEEM_CODE_ERROR_EMPTY", "Redeem code can not be empty")
                                   : tr("REDEEM_CODE_ERROR_LENGTH", "Redeem code must be 6 chars in length"));
        return setCode("");
    }
    setStatus(STATUS::NEUTRAL, tr("REDEEM_CODE_VERIFYING", "Verifying redeem code..."));
    // The reply counts also when the popup was closed meanwhile.
    hudController().neighbours.sendRedeemCode(
        code, [popup = shared_from_this()](const RedeemReply& reply) { popup->hear(reply); });
}

void RedeemController::hear(const RedeemReply& reply) {
    setCode("");
    if (reply.status == RedeemReply::Status::refused) return setStatus(STATUS::RED, reply.error);
    setStatus(STATUS::GREEN, redeem(pelk::parseJson(reply.payload).value_or(Json::object())));
}

void RedeemController::setCode(const std::string& code) {
    _code = code;
    _panel->setString("CODE", code);
}

void RedeemController::setStatus(const char* color, const LocalizedString& text) {
    for (const char* status : {STATUS::GREEN, STATUS::NEUTRAL, STATUS::RED}) _panel->setString(status, "");
    _panel->setString(color, text);
}

}  // namespace vandrel
