#include "vandrel/game/clubs/ClubBillboards.h"

#include "pelk/base/contains.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/clubs/clubMessages.h"
#include "vandrel/game/clubs/defaultBillboard.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/VandrelSocialController.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::tr;

/// The club id of a billboard whose club the server has not founded yet.
const char* const unborn = "";

std::vector<std::shared_ptr<Billboard>> billboardsOfClubs() {
    std::vector<std::shared_ptr<Billboard>> billboards;
    for (const auto& structure : city().getMapObjects()) {
        auto billboard = std::dynamic_pointer_cast<Billboard>(structure);
        if (billboard && billboard->getClubId()) billboards.push_back(std::move(billboard));
    }
    return billboards;
}

std::shared_ptr<Billboard> getBillboardFromId(const std::string& clubId) {
    for (const auto& billboard : billboardsOfClubs()) {
        if (billboard->getClubId() == clubId) return billboard;
    }
    return nullptr;
}

void takeDown(const std::shared_ptr<Billboard>& billboard) {
    getStructureSelector().deselectIfSelected(*billboard);
    city().removeMapObject(billboard);
    billboard->destroy();
    quarlo::events().fire(WorthSaving());
}

void tellNotFounded() {
    tellAboutClub(tr("FRIENDS_CLUBS_NOT_FOUNDED_TITLE", "No new club"),
                  tr("FRIENDS_CLUBS_NOT_FOUNDED",
                     "Your club could not be founded. Its billboard is yours to keep. Please try again."));
}

ClubInvitation invitationTo(const std::string& clubId, const std::string& clubName, int style) {
    const auto name = getSocialController().getUserName();
    return {.clubId = clubId,
            .clubName = clubName,
            .billboardStyle = style,
            .inviterId = credentials().getUserId(),
            .inviterName = name ? std::optional(name->first) : std::nullopt};
}

}  // namespace

ClubBillboards::ClubBillboards() {
    using E = ServerEvents;
    _server.on(E::CLUB_CREATED, [this](const Json& answer) { onClubCreated(answer); });
    _server.on(E::CLUB_JOINED, [this](const Json& answer) {
        std::erase_if(_orders, [&](const Order& order) { return answer["clubid"] == order.clubId; });
    });
    _server.on(E::ERROR, [this](const Json& error) {
        const auto call = pelk::readText(error, "call");
        if (call == ServerCalls::CALL::CREATE_CLUB || call == ServerCalls::CALL::JOIN_CLUB)
            hearRefused(call == ServerCalls::CALL::CREATE_CLUB, pelk::readText(error, "type").value_or(""));
    });
    _server.on(E::CLUB_LEFT, [this](const Json&) { settle(); });
    _server.on(E::USER_DETAILS, [this](const Json& details) {
        if (details["userid"] != credentials().getUserId()) return;
        _knowsClubs = true;
        settle();
    });
    _server.on(E::CLUBS_DATA, [this](const Json& answer) {
        updateBillboards(answer["data"]);
        settle();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) { hearLogin(); });
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP, CameOnline::name});
}

void ClubBillboards::handleEvent(const quarlo::Event& event) {
    if (event == CameOnline::name) return whenTownIsFree(greetDefaultClub);
    _knowsClubs = false;
    updateBillboards();
    if (!isGuesting()) return greetDefaultClub();
    clubs().refresh();
    std::vector<std::string> clubIds;
    for (const auto& billboard : billboardsOfClubs()) clubIds.push_back(*billboard->getClubId());
    std::erase(clubIds, unborn);
    if (!clubIds.empty()) clubs().request(clubIds);
}

std::optional<ClubBillboards::Obstacle> ClubBillboards::whyNotPlace(const std::string& clubId) const {
    if (!gameClient().isLoggedIn()) return Obstacle::offline;
    if (isGuesting()) return Obstacle::visiting;
    if (getStructureBuyer().isBuying() || parade().flotilla()) return Obstacle::busy;
    if (clubId.empty()) return {};
    const bool isJoining = pelk::contains(_orders, clubId, &Order::clubId);
    if (isJoining || memberships().isInClub(clubId)) return Obstacle::member;
    return {};
}

// Orders

void ClubBillboards::join(const std::string& clubId, Billboard& placed) {
    placed.setClubId(clubId);
    _refused.erase(clubId);
    place({.number = ++_lastNumber, .clubId = clubId});
}

void ClubBillboards::found(const NewClub& club, Billboard& placed) {
    placed.setClubId(unborn);
    placed.setBillboardStyle(club.billboard);
    placed.setInvited(club.invited);
    place({.number = ++_lastNumber, .clubId = unborn, .club = club});
}

void ClubBillboards::place(Order order) {
    const int number = order.number;
    _orders.push_back(std::move(order));
    // The server is asked once the billboard is saved: were the game killed before, the player would be in a
    // club without having its billboard.
    getSyncController().afterSave([this, number] {
        const auto saved = std::ranges::find(_orders, number, &Order::number);
        if (saved == _orders.end()) return;
        saved->stage = Order::Stage::waiting;
        sendWaiting();
    });
    quarlo::events().fire(WorthSaving());
}

void ClubBillboards::sendWaiting() {
    if (!gameClient().isLoggedIn()) return;
    const std::size_t before = _orders.size();
    for (auto order = _orders.begin(); order != _orders.end();) {
        const bool isFutile = order->stage == Order::Stage::waiting && !send(*order);
        order = isFutile ? _orders.erase(order) : std::next(order);
    }
    if (_orders.size() < before) settle();
}

bool ClubBillboards::send(Order& order) {
    order.stage = Order::Stage::sent;
    if (order.clubId != unborn) {
        gameClient().joinClub(order.clubId);
        return true;
    }
    const BillboardStyle& look = order.club.billboard;
    return gameClient().createClub(order.club.name, order.club.description,
                                   {look.text, look.styleIndex, look.fontIndex});
}

ClubBillboards::Orders::iterator ClubBillboards::findSent(bool isFounding) {
    return std::ranges::find_if(_orders, [&](const Order& order) {
        return order.stage == Order::Stage::sent && (order.clubId == unborn) == isFounding;
    });
}

void ClubBillboards::onClubCreated(const Json& answer) {
    const std::string clubId = pelk::readText(answer, "clubid").value_or("");
    if (answer["success"] != true || clubId.empty()) return hearRefused(true);
    const auto order = findSent(true);
    if (order == _orders.end()) return;
    const NewClub club = std::move(order->club);
    _orders.erase(order);
    if (isGuesting()) return;  // the billboard finds its club at home
    for (const auto& billboard : billboardsOfClubs()) {
        const bool isIts = billboard->getClubId() == unborn &&
                           billboard->getBillboardStyle() == club.billboard &&
                           billboard->getInvited() == club.invited;
        if (isIts) return begin(clubId, club.name, *billboard);
    }
}

/// The server has founded the club of this billboard.
void ClubBillboards::begin(const std::string& clubId, const std::string& clubName, Billboard& billboard) {
    const std::vector<std::string> invited = billboard.getInvited();
    billboard.setClubId(clubId);
    billboard.setInvited({});
    quarlo::events().fire(WorthSaving());
    const quarlo::LocalizedString inviteText =
        tr("FRIENDS_CLUB_INVITATION_TEXT", "Hey, I just made a club, come join me!");
    const int style = billboard.getBillboardStyle().value_or(BillboardStyle()).styleIndex;
    _invitations.send(invited,
                      {.said = inviteText.get(), .invitation = invitationTo(clubId, clubName, style)});
}

void ClubBillboards::invite(const std::string& clubId, const std::vector<std::string>& friendIds) {
    const Club* club = clubs().getClubData(clubId);
    if (!club) return;
    const int style = club->billboard.value_or(BillboardStyle()).styleIndex;
    const quarlo::LocalizedString inviteTextPostCreation =
        tr("FRIENDS_CLUB_INVITATION_TEXT_POST_CREATION", "Hey, I own a club, come join me!");
    _invitations.send(friendIds, {.said = inviteTextPostCreation.get(),
                                  .invitation = invitationTo(clubId, club->name, style),
                                  .push = Invitations::Push::yes});
}

void ClubBillboards::hearRefused(bool wasFounding, const std::string& why) {
    const auto order = findSent(wasFounding);
    if (order == _orders.end()) return;
    if (!wasFounding) _refused.insert(order->clubId);
    _orders.erase(order);
    if (!wasFounding) whenTownIsFree(why == "NoClub" ? tellClubIsGone : tellNotJoined);
    settle();
}

void ClubBillboards::hearLogin() {
    // Answers were lost with the last connection. Joining twice is harmless; founding twice is not, so the
    // server's list tells what became of it.
    std::erase_if(_orders, [](const Order& order) {
        return order.stage == Order::Stage::sent && order.clubId == unborn;
    });
    for (Order& order : _orders) {
        if (order.stage == Order::Stage::sent) order.stage = Order::Stage::waiting;
    }
    sendWaiting();
}

// Billboards follow the server's list

void ClubBillboards::settle() {
    if (!_knowsClubs || isGuesting() || !cityLoader().isCityLoaded()) return;
    for (const auto& billboard : billboardsOfClubs()) {
        const std::string clubId = *billboard->getClubId();
        if (memberships().isInClub(clubId) || pelk::contains(_orders, clubId, &Order::clubId)) {
            continue;
        }
        if (clubId == unborn) {
            adopt(billboard);
        } else {
            const bool isKnown = clubs().hasLeft(clubId) || _refused.contains(clubId);
            const std::string text = billboard->getBillboardStyle().value_or(BillboardStyle()).text;
            if (!isKnown) whenTownIsFree([text] { tellClubHasEnded(text); });
            takeDown(billboard);
        }
    }
}

/// A billboard without a club id that nobody waits for: either its club was founded and the answer got lost,
/// or it stays a billboard like any other.
void ClubBillboards::adopt(const std::shared_ptr<Billboard>& homeless) {
    for (const auto& [clubId, membership] : memberships().getClubs()) {
        const Club* club = clubs().getClubData(clubId);
        if (!club) return;  // tried again when the club's record comes
        const bool isIts = club->ownerId == credentials().getUserId() && !getBillboardFromId(clubId) &&
                           club->billboard == homeless->getBillboardStyle();
        if (isIts) return begin(clubId, club->name, *homeless);
    }
    homeless->setClubId(std::nullopt);
    homeless->setInvited({});
    quarlo::events().fire(WorthSaving());
    whenTownIsFree(tellNotFounded);
}

void ClubBillboards::updateBillboards(const Json& records) {
    for (const auto& billboard : billboardsOfClubs()) {
        if (!records.is_null() && !records.contains(*billboard->getClubId())) continue;
        const Club* club = clubs().getClubData(*billboard->getClubId());
        if (club && club->billboard && club->billboard != billboard->getBillboardStyle())
            billboard->setBillboardStyle(*club->billboard);
    }
}

}  // namespace vandrel
