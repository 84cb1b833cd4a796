#include "vandrel/game/friends/movingIn.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/friends/Outbox.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

void befriend(const std::string& userId) {
    gameClient().addFriend(userId);
    friendManager().refreshQuietly();
}

void payBonus() { wallet().addCoins(tables().misc.friendQuizBonus); }

template <class Condition>
std::shared_ptr<Structure> findStructure(Condition condition) {
    const auto& structures = city().getMapObjects();
    const auto found = std::ranges::find_if(
        structures, [&](const std::shared_ptr<Structure>& structure) { return condition(*structure); });
    return found != structures.end() ? *found : nullptr;
}

}  // namespace

bool isFreeHome(const Structure& structure) {
    return structure.className() == Building::kClassName && !structure.getResident().getFriend();
}

std::shared_ptr<Structure> findFreeHome() {
    return findStructure(
        [](const Structure& structure) { return isFreeHome(structure) && !structure.isGrayBuilding(); });
}

void moveInStranger(Structure& home, const Candidate& stranger) {
    home.getResident().setFriend(stranger.userId, stranger.record);
    befriend(stranger.userId);
}

void inviteStranger(Structure& home, const Candidate& stranger, const QuizAnswer& answer) {
    friendMarks().markPlayerAsInvited(stranger.userId);
    moveInStranger(home, stranger);
    outbox().post(Note::Types::AddedAsResident, stranger.userId, noteOf(answer));
}

std::optional<bool> hearQuizReply(const Note& reply) {
    const auto isAlike = pelk::readBool(reply.content, "sameAnswer");
    const bool isAwaited = isAlike && friendMarks().receiveQuizReply(reply.senderId);
    if (isAwaited && *isAlike) payBonus();
    inbox().dismiss(reply);
    return isAwaited ? isAlike : std::nullopt;
}

bool answerInvitation(const Note& invitation, const QuizAnswer& theirs, std::size_t own) {
    const bool isAlike = own == theirs.answer;
    befriend(invitation.senderId);
    outbox().post(Note::Types::AddedAsResidentReply, invitation.senderId, {{"sameAnswer", isAlike}});
    if (isAlike && !friendMarks().wasAskedBy(invitation.senderId)) payBonus();
    closeInvitation(invitation);
    return isAlike;
}

std::shared_ptr<Structure> moveInInviter(const Candidate& inviter) {
    if (const auto home = findStructure([&](const Structure& structure) {
            return structure.getResident().getFriend() == inviter.userId;
        }))
        return home;
    const auto home = findFreeHome();
    if (!home) return nullptr;
    home->getResident().setFriend(inviter.userId, inviter.record);
    quarlo::events().fire(GameEvents::ADD_FRIEND);
    return home;
}

void closeInvitation(const Note& invitation) {
    friendMarks().markAsAskedBy(invitation.senderId);
    inbox().dismiss(invitation);
}

}  // namespace vandrel
