#pragma once

#include "vandrel/achievements/tasks/CountingTask.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/Roadworks.h"

namespace vandrel {

// For code that makes its tasks itself; no quest of the tables can have them.

/// Done when grumblers have come into the streets.
class WaitForProtestersTask : public CountingTask {
public:
    WaitForProtestersTask()
        : CountingTask(
              {.event = Protesters::EVENTS::Appeared, .savedAs = "protestersAppeared", .isFlag = true}) {}
};

/// Done when workers have closed a street.
class WaitForRoadworksTask : public CountingTask {
public:
    WaitForRoadworksTask()
        : CountingTask(
              {.event = Roadworks::EVENTS::Appeared, .savedAs = "roadworksAppeared", .isFlag = true}) {}
};

}  // namespace vandrel
