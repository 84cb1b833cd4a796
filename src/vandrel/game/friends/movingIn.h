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
/// A finished one; nullptr when the city has none.
[[nodiscard]] std::shared_ptr<Structure> findFreeHome();

// The inviting side.

/// Somebody who is no friend yet moves in, and becomes one.
void moveInStranger(Structure& home, const Candidate& stranger);
/// So does this stranger, who is asked the same question. That happens once.
void inviteStranger(Structure& home, const Candidate& stranger, const QuizAnswer& answer);
/// Whether both have answered alike, for which the player is paid. Nothing when no answer is awaited from
/// there; then the note is forged or a repetition, and gone.
[[nodiscard]] std::optional<bool> hearQuizReply(const Note& reply);

// The invited side.

/// Tells who has invited the player, and pays when both answers are alike. They become friends.
bool answerInvitation(const Note& invitation, const QuizAnswer& theirs, std::size_t own);

}  // namespace vandrel
