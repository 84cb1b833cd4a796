#include "vandrel/ui/base/networks.h"

#include "pelk/Platform.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"

namespace vandrel {
namespace {

using pelk::SocialNetwork;

constinit const quarlo::Logger networksLog("vandrel.ui.networks");

/// An event. It ends the waiting of the story before.
constexpr const char* newerStory = "newer_story";

pelk::Social& social() { return *pelk::platform().outside.social; }

}  // namespace

bool isLoggedIn(SocialNetwork network) { return social().available(network) && social().isLoggedIn(network); }

void logIn(SocialNetwork network) { VandrelSocialController::logIn(network, true); }

void logOut(SocialNetwork network) {
    social().logout(network);
    quarlo::events().fire(SocialLogout{networkId(network)});
}

bool canInviteFriends() { return social().available(SocialNetwork::facebook); }

void inviteFriends() {
    if (!isLoggedIn(SocialNetwork::facebook)) return logIn(SocialNetwork::facebook);
    social().invite(SocialNetwork::facebook,
                    {.title = quarlo::tr("SOCIAL_INVITE_TITLE", "Vandrel Invite"),
                     .message = quarlo::tr("SOCIAL_INVITE_MESSAGE", "Come join the fun!")},
                    [](const std::vector<pelk::SocialUser>& invited) {
                        FriendInvite friends;
                        for (const pelk::SocialUser& user : invited) friends.ids.push_back(user.id);
                        if (friends.ids.empty()) return networksLog.warn("No friend was invited");
                        quarlo::events().fire(friends);
                    });
}

void attemptReportLoginEvent() {
    for (const SocialNetwork network :
         {SocialNetwork::facebook, SocialNetwork::gameCenter, SocialNetwork::googlePlay}) {
        if (isLoggedIn(network)) quarlo::events().fire(SocialLogin{networkId(network)});
    }
}

void share(const pelk::SocialStory& story) {
    const auto post = [story] { social().share(SocialNetwork::facebook, story, [](bool) {}); };
    if (isLoggedIn(SocialNetwork::facebook)) return post();
    // Who refuses the login after each parade must not find all of them on their wall one day.
    quarlo::events().fire(newerStory);
    quarlo::events().listen({SocialLogin::name, newerStory}, [post](const quarlo::Event& event) {
        if (event == newerStory) return quarlo::Events::Then::stop;
        const auto* login = event.as<SocialLogin>();
        if (!login || login->network != networkId(SocialNetwork::facebook))
            return quarlo::Events::Then::listenOn;
        post();
        return quarlo::Events::Then::stop;
    });
    logIn(SocialNetwork::facebook);
}

void showLeaderboard() {
    for (const SocialNetwork network : {SocialNetwork::gameCenter, SocialNetwork::googlePlay}) {
        if (social().available(network)) return social().showLeaderboard(network);
    }
}

}  // namespace vandrel
