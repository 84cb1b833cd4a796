#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/map/GameObject.h"
#include "quarlo/tools/Locks.h"
#include "vandrel/ui/hud/HelperLady.h"

#include <functional>
#include <memory>
#include <optional>

namespace vandrel {

/// What a step of the tutorial has begun, and takes back when it ends: whatever holds the player up or points
/// somewhere. Others may hold the same things back meanwhile, so each frees only its own.
class StepEffect {
public:
    virtual ~StepEffect() = default;
    /// Messages, rewards and other screens go first, and are over later.
    virtual void giveWay(bool /*mustWait*/) {}
    /// In each frame.
    virtual void follow() {}
};
/// nullptr where nothing has to be taken back.
using StepEffectPointer = std::unique_ptr<StepEffect>;

/// What the effects of one step share.
struct StepStage {
    std::function<bool()> isDone;  ///< whether the step's task is
    std::shared_ptr<HelperLady> helper = std::make_shared<HelperLady>();
    std::optional<quarlo::Cell> mapArrow;      ///< where the arrow on the map stands
    std::weak_ptr<quarlo::GameObject> target;  ///< what the camera has gone to, when the step names it
    bool givesWay = false;
    quarlo::Hold savingHold;  ///< ends last, so that what the step has set is never saved
};

}  // namespace vandrel
