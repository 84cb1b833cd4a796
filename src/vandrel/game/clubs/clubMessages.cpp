#include "vandrel/game/clubs/clubMessages.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Screens.h"

namespace vandrel {

using quarlo::tr;

void tellAboutClub(const quarlo::LocalizedString& title, const quarlo::LocalizedString& text) {
    screens().showMessage(
        {.title = title, .text = text, .buttons = {{.title = tr("FRIENDS_CLUBS_GOT_IT", "Got it")}}});
}

void tellClubIsGone() {
    tellAboutClub(tr("FRIENDS_CLUBS_GONE_TITLE", "The club is gone"),
                  tr("FRIENDS_CLUBS_GONE", "You can't join this club any more."));
}

void tellNotJoined() {
    tellAboutClub(
        tr("FRIENDS_CLUBS_NOT_JOINED_TITLE", "Not in the club yet"),
        tr("FRIENDS_CLUBS_NOT_JOINED", "The club could not let you in now. Please try again later."));
}

}  // namespace vandrel
