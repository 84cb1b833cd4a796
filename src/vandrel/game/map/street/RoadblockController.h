#pragma once

#include "vandrel/game/map/street/RoadBlock.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Closes the streets that lead out of the part of the city that has fun, so that a parade stays near it. The
/// less fun the city has, the farther out.
class RoadblockController {
public:
    void createRoadblocks();
    void clearRoadblocks();

private:
    void place(quarlo::Cell cell);

    std::vector<std::shared_ptr<RoadBlock>> _roadblocks;
};

}  // namespace vandrel
