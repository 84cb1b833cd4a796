#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/tools/Locks.h"
#include "vandrel/game/map/bubbles/ArrowPointer.h"
#include "vandrel/tutorial/FingerSwipe.h"
#include "vandrel/tutorial/ScreenArrow.h"
#include "vandrel/tutorial/Step.h"
#include "vandrel/ui/hud/HelperLady.h"

#include <list>
#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

class ParadeStartDesigner;
class Structure;

/// A step of the tutorial while its task runs. It does what the step says, in this order, and takes back with
/// its end whatever holds the player up or points somewhere. Others may hold the same things back meanwhile:
/// each frees only its own.
class RunningStep {
public:
    explicit RunningStep(const Step& step);
    ~RunningStep();
    RunningStep(const RunningStep&) = delete;
    RunningStep& operator=(const RunningStep&) = delete;

    /// Whether these are the helper's own words that have come to their end.
    [[nodiscard]] bool isSpokenBy(const quarlo::Object* speaker) const { return speaker == _helper.get(); }
    /// While the settings are open. What only reminds the player stays.
    void hideHelper() {
        if (!_step.bubble.layout.empty()) _helper->hide(HelperLady::OnlyHide::yes);
    }
    void unHideHelper() {
        if (!_givesWay) _helper->unHide();
    }

private:
    void begin();
    void holdTouches();
    void filterTouches();
    void freeTouches();
    void findTarget();
    void moveCamera();
    void speak(const BubbleSettings& bubble);
    void remind();
    void point(const ScreenArrowSettings& arrow, double delay);
    void pointOnMap();
    void steer();
    void placeGhost();
    /// Where the player was to place something and the game ended before, the placement begins anew.
    void resumePlacement();
    void holdParade();
    void changeCity();
    void changePlayer();
    void turnPages();
    void follow();
    /// Messages, rewards and other screens go first.
    void giveWay();

    Step _step;
    std::shared_ptr<HelperLady> _helper = std::make_shared<HelperLady>();
    std::list<ScreenArrow> _arrows;
    std::shared_ptr<ArrowPointer> _mapArrow;
    std::shared_ptr<FingerSwipe> _finger;
    std::shared_ptr<Structure> _ghost;
    std::weak_ptr<ParadeStartDesigner> _heldStart;
    pelk::TimerHandle _pointing, _reminding, _deselecting;
    quarlo::GameLoop _following;
    bool _givesWay = false;
    std::vector<quarlo::Hold> _holds;  ///< of what the player must leave alone
    quarlo::Hold _savingHold;          ///< ends last, so that what the step has set is never saved
};

}  // namespace vandrel
