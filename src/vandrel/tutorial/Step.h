#pragma once

#include "quarlo/achievements/PartSettings.h"
#include "vandrel/tutorial/effects/arrows.h"
#include "vandrel/tutorial/effects/camera.h"
#include "vandrel/tutorial/effects/magazine.h"
#include "vandrel/tutorial/effects/placement.h"
#include "vandrel/tutorial/effects/progress.h"
#include "vandrel/tutorial/effects/speech.h"
#include "vandrel/tutorial/effects/steering.h"
#include "vandrel/tutorial/effects/touches.h"
#include "vandrel/tutorial/effects/town.h"

#include <string>
#include <vector>

namespace vandrel {

/// One step of the tutorial: what it lets the player touch, shows and changes while its task runs. The tables
/// write it as one object, whose names stand with each effect; what is absent changes nothing.
struct Step {
    TouchSettings touches;
    CameraSettings camera;
    SpeechSettings speech;
    ArrowSettings pointing;
    MapArrowSettings mapArrow;
    SwipeSettings swipe;
    ParadeHoldSettings parade;
    PlacementSettings placement;
    TownSettings town;
    ProgressSettings progress;
    MagazineSettings magazine;

    bool canHideQuestsPopup = true;
    /// One of `ActionStates`: the screen that the step plays in. It opens again when the game ended
    /// meanwhile.
    std::string screen;
    /// An element's global id. Once that is gone from the screen, the step has nothing left to do.
    std::string endsWithout;
};

/// The steps of a task; most have none. What is wrong in them is logged and left out.
[[nodiscard]] std::vector<Step> readSteps(quarlo::PartSettings& task);

}  // namespace vandrel
