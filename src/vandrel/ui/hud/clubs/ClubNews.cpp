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

/// Those who joined since the player was last told, as far as it is known who they are.
std::vector<Profile> meetNewMembers(const Club& club) {
    std::vector<Profile> newcomers;
    const double lastMet = memberships().getAttention(club.id).met.value_or(0);
    double met = lastMet;
    for (const Club::Deed& joining : club.joined) {
        const FriendRecord* record = clubs().getMember(joining.userId);
        if (!record || joining.time <= lastMet) continue;
        newcomers.push_back(profileOf(*record));
        // The news shows the face, which is being drawn.
        if (newcomers.back().picture.empty() && !record->avatar.parts.empty()) return {};
        met = std::max(met, joining.time);
    }
    if (!newcomers.empty()) memberships().noteMet(club.id, met);
    return newcomers;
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
    for (const auto& [clubId, membership] : memberships().getClubs()) {
        const Club* club = clubs().getClub(clubId);
        const std::vector<Profile> newcomers = club ? meetNewMembers(*club) : std::vector<Profile>();
        if (!newcomers.empty()) tellJoined(*club, newcomers);
    }
}

}  // namespace vandrel
