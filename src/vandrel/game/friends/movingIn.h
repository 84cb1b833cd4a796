#pragma once

#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/friends/MatchQuiz.h"
#include "vandrel/game/player/people/FriendRecord.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

class Structure;

/// Another player who could live in the city.
struct Candidate {
    std::string userId;
    FriendRecord record;
};

/// Whether it is a residence in which nobody lives.
[[nodiscard]] bool isFreeHome(const Structure& structure);
/// A free home that is more than an empty shell; nullptr when the city has none.
[[nodiscard]] std::shared_ptr<Structure> findFreeHome();

// For the player who invites

/// The stranger lives there from now on, and becomes a friend.
void moveInStranger(Structure& home, const Candidate& stranger);
/// Also sends the stranger the quiz question that the player has just answered. Nobody gets a second one.
void inviteStranger(Structure& home, const Candidate& stranger, const QuizAnswer& answer);
/// Whether both have answered alike, for which the player is paid. Nothing when the player awaits no answer
/// from the sender: the note is forged or comes a second time, and is dropped.
[[nodiscard]] std::optional<bool> hearQuizReply(const Note& reply);

// For the player who was invited

/// Makes the inviter a friend and tells them whether both answers are alike. If so, the player is paid.
/// Only the first invitation of each player counts.
bool answerInvitation(const Note& invitation, const QuizAnswer& theirs, std::size_t own);
/// The inviter lives here, too; nullptr when no home is free. Two players may have picked each other at the
/// same time: then the inviter has a home already.
std::shared_ptr<Structure> moveInInviter(const Candidate& inviter);
/// The question is answered, or the player doesn't want to: the sender may not ask again.
void closeInvitation(const Note& invitation);

}  // namespace vandrel
