#include "vandrel/game/online/notConnected.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/online/GameClient.h"

namespace vandrel {

using quarlo::tr;

bool showNotConnectedPopup(const std::optional<quarlo::LocalizedString>& text) {
    constexpr double seconds = 5;
    if (!gameClient().isOffline()) return false;
    screens().showMessage(
        {.title = tr("POPUP_NOT_CONNECTED_TITLE", "Not connected"),
         .text = text
                     ? *text
                     : tr("POPUP_NOT_CONNECTED_CONTENT",
                          "You are not connected to the game server. Some features of the game will not work "
                          "until a connection is reestablished."),
         .buttons = {{.title = tr("POPUP_BUTTON_OK", "OK"), .id = "no_internet_ok"}},
         .closeButton = false,
         .autoDismiss = seconds});
    return true;
}

}  // namespace vandrel
