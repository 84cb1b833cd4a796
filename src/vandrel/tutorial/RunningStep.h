#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/tools/Locks.h"
#include "vandrel/tutorial/Step.h"

#include <functional>
#include <vector>

namespace vandrel {

/// Tasks are asked whether they are done only when something happens. This happens where one is done without
/// that.
struct DoneTutorialStep {
    static constexpr const char* name = "doneTutorialStep";
};

/// A step of the tutorial while its task runs: its effects begin in this order, and end in the opposite one.
class RunningStep {
public:
    RunningStep(const Step& step, std::function<bool()> isDone);
    ~RunningStep();
    RunningStep(const RunningStep&) = delete;
    RunningStep& operator=(const RunningStep&) = delete;

    /// Whether these are the helper's own words that have come to their end.
    [[nodiscard]] bool isSpokenBy(const quarlo::Object* speaker) const {
        return speaker == _stage.helper.get();
    }
    /// The player has left the screen that it is about, or what it shows on the streets has gone.
    [[nodiscard]] bool hasNothingLeft() const;
    /// While the settings are open. What only reminds the player stays.
    void hideHelper() {
        if (!_step.speech.bubble.layout.empty()) _stage.helper->hide(HelperLady::OnlyHide::yes);
    }
    void unHideHelper() {
        if (!_stage.givesWay) _stage.helper->unHide();
    }

private:
    void begin();
    void add(StepEffectPointer effect);
    void follow();
    /// Messages, rewards and other screens go first.
    void giveWay();
    [[nodiscard]] bool isCovered() const;

    Step _step;
    StepStage _stage;
    quarlo::Hold _notificationsHold;
    std::vector<StepEffectPointer> _effects;
    bool _wasDone = false;
    quarlo::GameLoop _following;
};

}  // namespace vandrel
