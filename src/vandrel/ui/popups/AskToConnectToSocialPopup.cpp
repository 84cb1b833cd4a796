#include "vandrel/ui/popups/AskToConnectToSocialPopup.h"

#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {

using namespace quarlo;

namespace {

constexpr auto network = pelk::SocialNetwork::facebook;

UIDescription panelOf() {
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

void AskToConnectToSocialPopup::ask(Then then) {
    if (!pelk::platform().outside.social->available(network) || isLoggedIn(network))
        return goOn(network, std::move(then));
    open<AskToConnectToSocialPopup>(std::move(then));
}

AskToConnectToSocialPopup::AskToConnectToSocialPopup(Then then)
    : Screen({.name = "Ask To Connect To Social Popup",
              .backdrop = Backdrop::small,
              .openSound = "",
              .closeSound = "",
              .children = {panelOf()}}) {
    const auto end = [this, then = std::move(then)](const Then& act) {
        const auto keptAlive = shared_from_this();
        hide();
        act();
        then();
    };
    const auto later = [end] { end([] {}); };
    onCancel = later;
    onTap("no_clickable", later);
    onTap("login_clickable", [end] { end([] { logIn(network); }); });
}

}  // namespace vandrel
