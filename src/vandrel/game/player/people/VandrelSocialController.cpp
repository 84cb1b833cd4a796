#include "vandrel/game/player/people/VandrelSocialController.h"

#include "pelk/Platform.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/people/Persona.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

using pelk::SocialNetwork;

constinit const quarlo::Logger vandrelSocialControllerLog(VandrelSocialController::kClassName);

pelk::Social& social() { return *pelk::platform().outside.social; }

std::vector<SocialNetwork> loggedInNetworks() {
    std::vector<SocialNetwork> networks;
    for (const SocialNetwork network :
         {SocialNetwork::facebook, SocialNetwork::gameCenter, SocialNetwork::googlePlay}) {
        if (social().available(network) && social().isLoggedIn(network)) networks.push_back(network);
    }
    return networks;
}

const std::string& nameOf(const pelk::SocialUser& user) {
    return user.firstName.empty() ? user.alias : user.firstName;
}

}  // namespace

VandrelSocialController::VandrelSocialController() {
    quarlo::events().addEventHandler(*this,
                                     {SocialLogin::name, ConnectedGooglePlay::name, SocialLogout::name});
    gameClient().on(ServerEvents::CONNECTED_SOCNET, [this](const pelk::Json&) {
        vandrelSocialControllerLog.info("Connected to social network");
        for (const SocialNetwork network : loggedInNetworks()) {
            if (_introduced.insert(network).second) reportFriends(network);
        }
    });
    // The player may switch to another account, to which nobody has been introduced yet.
    gameClient().on(ServerEvents::RELOGIN_SOCNET, [this](const pelk::Json&) { _introduced.clear(); });
}

void VandrelSocialController::logIn(SocialNetwork network, bool withDialog) {
    social().login(network, withDialog, [network](bool ok) {
        if (!ok) {
            quarlo::events().fire(LoginFailed{networkId(network)});
        } else if (network == SocialNetwork::googlePlay) {
            quarlo::events().fire(ConnectedGooglePlay());
        } else {
            quarlo::events().fire(SocialLogin{networkId(network)});
        }
    });
}

void VandrelSocialController::repeatSavedLogin() {
    const SocialNetwork network = SocialNetwork::facebook;
    const bool isLoggedIn = social().available(network) && social().isLoggedIn(network);
    if (!isLoggedIn && social().hasSavedLogin(network)) logIn(network, false);
}

std::optional<VandrelSocialController::UserName> VandrelSocialController::getUserName() const {
    for (const SocialNetwork network : loggedInNetworks()) {
        const pelk::SocialUser user = social().user(network);
        if (!user.firstName.empty() && !user.lastName.empty()) return UserName{user.firstName, user.lastName};
    }
    return std::nullopt;
}

void VandrelSocialController::handleEvent(const quarlo::Event& event) {
    if (event == SocialLogout::name) return _introduced.clear();
    const auto* login = event.as<SocialLogin>();
    const std::string known = login ? login->network : networkId(SocialNetwork::googlePlay);
    for (const SocialNetwork network : loggedInNetworks()) {
        if (known != networkId(network)) continue;
        saveSocialInfo(network);
        if (_introduced.contains(network)) continue;
        // The server may have missed the others.
        for (const SocialNetwork each : loggedInNetworks()) introduce(each);
    }
}

void VandrelSocialController::sendSocialInfo() {
    for (const SocialNetwork network : loggedInNetworks()) {
        if (!_introduced.contains(network)) introduce(network);
    }
}

void VandrelSocialController::saveSocialInfo(SocialNetwork network) {
    const pelk::SocialUser user = social().user(network);
    SocialInfo info{.uid = user.id, .uname = nameOf(user)};
    if (!user.pictureUrl.empty()) info.image = user.pictureUrl;
    persona().setSocialInfo(networkId(network), std::move(info));
    if (network != SocialNetwork::facebook) return;
    // A gender that the player has chosen in the game stays.
    if (!persona().getGender() && !user.gender.empty()) persona().setGender(user.gender);
    if (!user.pictureUrl.empty()) quarlo::events().fire(AvatarUpdate{user.pictureUrl});
}

void VandrelSocialController::introduce(SocialNetwork network) {
    const pelk::SocialUser user = social().user(network);
    gameClient().connectSocnet(networkId(network), user.id, nameOf(user));
}

void VandrelSocialController::reportFriends(SocialNetwork network) {
    social().friends(network, _whileAlive([network](bool isOk, const std::vector<pelk::SocialUser>& friends) {
                         if (!isOk) return;
                         std::vector<std::string> ids;
                         for (const pelk::SocialUser& user : friends) ids.push_back(user.id);
                         gameClient().reportSocFriends(networkId(network), ids);
                     }));
}

}  // namespace vandrel
