#pragma once

#include "vandrel/game/friends/MatchQuiz.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>

namespace vandrel {

/// Who is on no social network has neither name nor face towards people whom they don't know.
[[nodiscard]] Profile senderProfile(const FriendRecord& record);

/// How the quiz has ended for the one who was invited. The inviter may move in as well.
class ResidentReceiverPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentReceiverPopup";

    /// `theirs`: the inviter's answer.
    ResidentReceiverPopup(const QuizAnswer& theirs, bool isAlike, const FriendRecord& inviter);

    /// It has closed by then.
    std::function<void()> onAdd;
};

}  // namespace vandrel
