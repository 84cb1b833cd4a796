#include "vandrel/game/map/street/TargetController.h"

#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/street/RoadworksController.h"

namespace vandrel {

std::optional<TargetController::Place> TargetController::getPosForTarget(std::string_view what) {
    const auto first = [](const auto& all) -> std::optional<Place> {
        if (all.empty()) return std::nullopt;
        const quarlo::Cell cell = all.front()->getCellPos();
        return Place{cell, getMapController().getMap().getGeometry().getWorldPosFromCell(cell), all.front()};
    };
    if (what == "protesters") return first(getProtestersController().getProtesters());
    if (what == "roadworks") return first(getRoadworksController().getRoadworks());
    return std::nullopt;
}

}  // namespace vandrel
