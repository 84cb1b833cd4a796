#include "vandrel/ui/hud/residents/ResidentSelectionFriendPopup.h"

#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/base/SoundInView.h"

namespace vandrel {

using quarlo::tr;

ResidentSelectionFriendPopup::ResidentSelectionFriendPopup(std::vector<std::string> userIds)
    : ResidentPicker(
          {.name = "Resident Selection Friend Popup",
           .backdrop = Backdrop::plain,
           .openSound = "",
           .closeSound = "",
           .children = {popupPanel({.file = "ui/popups/popup_upgrade.json",
                                    .animations = {{"hide", "fade"}},
                                    .strings = {{"POPUP_TITLE",
                                                 tr("RESIDENT_SELECTION_FRIENDS_TITLE", "Pick friends!")},
                                                {"POPUP_UPGRADE_DESCRIPTION",
                                                 tr("UPGRADE_SELECTION_FRIENDS_DESCRIPTION",
                                                    "Pick one of your friends to live in this residence")},
                                                {"POPUP_UPGRADE_TOLVL", ""}},
                                    .highlighting = {{.tappable = {"cancel"},
                                                      .highlight = {"cancel_additive"},
                                                      .zoom = {"cancel_icon"},
                                                      .sound = {"click"}}}}),
                        rowLayout({-600, 195}, 1200)}}) {
    view().addElement(std::make_shared<SoundInView>());
    quarlo::randomSource().shuffle(userIds);
    for (const std::string& userId : userIds) {
        if (const FriendRecord* record = friendManager().getFriend(userId)) addCard({userId, *record});
    }
}

}  // namespace vandrel
