#include "vandrel/ui/hud/clubs/ClubNews.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/faces.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/notifications/BannerNotification.h"

#include <algorithm>
#include <optional>

namespace vandrel {
namespace {

using quarlo::tr;

/// Who joined since the player was last told, as far as it is known who they are.
struct Newcomers {
    std::vector<Profile> people;
    double lastCame = 0;
    bool haveFaces = true;
};

Newcomers findNewcomers(const Club& club) {
    Newcomers found;
    const double lastMet = memberships().getAttention(club.id).met.value_or(0);
    for (const Club::Deed& joining : club.joined) {
        const FriendRecord* record = clubs().getMember(joining.userId);
        if (!record || joining.time <= lastMet) continue;
        found.people.push_back(profileOf(*record));
        found.lastCame = std::max(found.lastCame, joining.time);
        found.haveFaces &= record->avatar.parts.empty() || !found.people.back().picture.empty();
    }
    return found;
}

void tellJoined(const Club& club, const std::vector<Profile>& newcomers) {
    const Profile& first = newcomers.front();
    const auto others = static_cast<double>(newcomers.size() - 1);
    const auto text = others > 0 ? tr("CLUB_NEWS_JOINED_MANY", "and ${count} more joined '${club_name}'!")
                                 : tr("CLUB_NEWS_JOINED", "joined '${club_name}'!");
    BannerNotification::newsOf(first.name, format(text, {{"count", others}, {"club_name", club.name}}),
                               maskedPicture(portraitOf(first)))
        ->queue();
}

}  // namespace

ClubNews::ClubNews() {
    quarlo::events().addEventHandler(*this, {GameEvents::CLUB_DATA_RECEIVED, FACES_DRAWN, ClubEnded::name});
}

void ClubNews::handleEvent(const quarlo::Event& event) {
    if (const auto* ended = event.as<ClubEnded>()) {
        return BannerNotification::newsOf(ended->clubName, tr("CLUB_NEWS_ENDED", "This club has ended."),
                                          std::string("ui/friends/clubs/clubs.png"))
            ->queue();
    }
    tellWhoJoined(Faces::drawn);
}

void ClubNews::tellWhoJoined(Faces faces) {
    constexpr double momentToDraw = 3;
    for (const auto& [clubId, membership] : memberships().getClubs()) {
        const Club* club = clubs().getClub(clubId);
        const Newcomers newcomers = club ? findNewcomers(*club) : Newcomers();
        if (newcomers.people.empty()) continue;
        if (faces == Faces::drawn && !newcomers.haveFaces) {
            if (!_patience.isRunning())
                _patience = pelk::after(momentToDraw, [this] { tellWhoJoined(Faces::asTheyAre); });
            continue;
        }
        memberships().noteMet(clubId, newcomers.lastCame);
        tellJoined(*club, newcomers.people);
    }
}

}  // namespace vandrel
