#pragma once

#include "quarlo/map/DrawableDescription.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

struct CoinBubbleDescription : quarlo::DrawableDescription {
    double showPercentage = 0;  ///< share of its store from which a venue shows the bubble
};

/// What appears over and around the things on the map.
struct MapOverlays {
    quarlo::DrawableDescription funCircle;
    quarlo::DrawableDescription ftueFinger;
    CoinBubbleDescription coinBubble;
    quarlo::DrawableDescription decayBubble;
    quarlo::DrawableDescription buildingComplete;
    quarlo::DrawableDescription upgradeBubble;
    quarlo::DrawableDescription paradeMissionBubble;
    quarlo::DrawableDescription chatBubble;
    quarlo::DrawableDescription friendBubble;
    quarlo::DrawableDescription friendParadeBubble;
    quarlo::DrawableDescription funBombFxBelow;
    quarlo::DrawableDescription funBombFxAbove;
    quarlo::DrawableDescription collectionText;

    /// Arrows by their names; an unknown name shows "ftue_arrow_s".
    std::map<std::string, quarlo::DrawableDescription> arrowPointer;
    double arrowPointerFunCircleScale = 0;
    /// Arrows at the sides +y, +x, -y and -x of a structure that is being placed.
    std::vector<quarlo::DrawableDescription> buildingArrows;

    /// Particle effects by name.
    std::map<std::string, quarlo::DrawableDescription> particles;
};

[[nodiscard]] MapOverlays loadOverlays(TableFolder& tables);

}  // namespace vandrel
