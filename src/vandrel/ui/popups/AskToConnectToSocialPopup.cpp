#include "vandrel/ui/popups/AskToConnectToSocialPopup.h"

#include "pelk/Platform.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {

using namespace quarlo;

namespace {

constexpr auto network = pelk::SocialNetwork::facebook;

UIDescription socialPanel() {
    UIDescription panel = popupPanel(
        {.file = "ui/popups/popup_connect_to_social_network.json",
         .strings = {{"POPUP_TITLE", tr("CONNECT_SOCIAL_MEDIA_POPUP_TITLE", "Connect to social media")},
                     {"POPUP_TXT", tr("CONNECT_SOCIAL_MEDIA_POPUP_TXT",
                                      "Connect to Facebook?\nWe'll use it to get your name and gender, so "
                                      "other players could recognize you.")},
                     {"LATER", tr("CONNECT_SOCIAL_MEDIA_POPUP_BTN_RED", "Later")},
                     {"LOG_IN_TO_FACEBOOK_LOG_OUT_OF_FACEBOOK",
                      tr("CONNECT_SOCIAL_MEDIA_POPUP_CONNECT_FB", "Connect to Facebook")}},
         .fonts = {{"LOG_IN_TO_FACEBOOK_LOG_OUT_OF_FACEBOOK", "helvetica"}},
         .offsets = {{"LATER", {0, -10}}},
         .highlighting = {pressableArea("login_clickable", {"login", "login_additive"}),
                          pressableArea("no_clickable", {"no", "no_additive"}),
                          pressable("cancel", {"cancel_icon_additive"})}},
        "ask_to_connect_social_popup");
    panel.comesAndGoes = false;
    return panel;
}

}  // namespace

AskToConnectToSocialPopup::AskToConnectToSocialPopup()
    : Screen({.name = "Ask To Connect To Social Popup",
              .backdrop = Backdrop::small,
              .openSound = "",
              .closeSound = "",
              .children = {socialPanel()}}) {
    onCancel = [this] { end(); };
    onTap("no_clickable", [this] { end(); });
    onTap("login_clickable", [this] {
        const auto keptAlive = shared_from_this();
        hide();
        logIn(network);
        events().fire(GameEvents::CONNECTED_TO_SOCIAL);
    });
}

void AskToConnectToSocialPopup::show(std::shared_ptr<pelk::Layer> layer) {
    if (!pelk::platform().outside.social->available(network) || isLoggedIn(network))
        return skipForm(GameEvents::CONNECTED_TO_SOCIAL);
    Screen::show(std::move(layer));
}

void AskToConnectToSocialPopup::end() {
    const auto keptAlive = shared_from_this();
    hide();
    events().fire(GameEvents::CONNECTED_TO_SOCIAL);
}

}  // namespace vandrel
