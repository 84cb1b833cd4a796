#pragma once

#include "vandrel/game/friends/MatchQuiz.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/ui/base/Screen.h"

#include <functional>
#include <string>

namespace vandrel {

/// One question and three answers, which each player sees in an order of their own.
class QuizPopup : public Screen {
public:
    struct EVENTS {
        static constexpr const char* choice_selected = "select_choice";
    };

    /// Whoever asks closes it.
    std::function<void(const QuizAnswer&)> onSelection;

protected:
    /// `look` lacks the question, its answers and the buttons.
    QuizPopup(std::string name, quarlo::RigSettings look, std::string question);
    virtual void select(const QuizAnswer& answer);
};

/// Asks whoever invites. It chooses the question, of which there must be one.
class ResidentSelectionQuizPopup : public QuizPopup {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentSelectionQuizPopup";
    explicit ResidentSelectionQuizPopup(const Profile& invited);

private:
    void select(const QuizAnswer& answer) override;
};

/// Asks whoever was invited.
class ResidentReceiverQuizPopup : public QuizPopup {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentReceiverQuizPopup";
    ResidentReceiverQuizPopup(const std::string& question, const Profile& inviter);
};

}  // namespace vandrel
