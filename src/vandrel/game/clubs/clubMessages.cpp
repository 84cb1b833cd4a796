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

void tellUpkeepUnpaid(const std::string& clubName) {
    tellAboutClub(
        tr("FRIENDS_CLUBS_UNPAID_TITLE", "Your club has ended"),
        format(
            tr("FRIENDS_CLUBS_UNPAID",
               "There were not enough coins for the monthly upkeep of '${club_name}', so it had to close."),
            {{"club_name", clubName}}));
}

void tellClubHasEnded(const std::string& billboardText) {
    const auto title = tr("FRIENDS_CLUBS_ENDED_TITLE", "A club has ended");
    if (billboardText.empty()) {
        return tellAboutClub(title, tr("FRIENDS_CLUBS_ENDED_NAMELESS",
                                       "One of your clubs has closed, so its billboard has come down."));
    }
    tellAboutClub(title, format(tr("FRIENDS_CLUBS_ENDED",
                                   "The club of the billboard '${text}' has closed, so it has come down."),
                                {{"text", billboardText}}));
}

}  // namespace vandrel
