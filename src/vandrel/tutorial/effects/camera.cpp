#include "vandrel/tutorial/effects/camera.h"

#include "quarlo/map/camera/CameraController.h"
#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/map/missions/ParadeMissionController.h"
#include "vandrel/game/map/street/TargetController.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace vandrel {
namespace {

class CameraLock : public StepEffect {
public:
    void giveWay(bool mustWait) override { _hold = mustWait ? nullptr : quarlo::cameraController().hold(); }

private:
    quarlo::Hold _hold = quarlo::cameraController().hold();
};

std::optional<pelk::Vec2> findTarget(const CameraSettings& settings, StepStage& stage) {
    std::optional<pelk::Vec2> found;
    if (const auto target = TargetController::getPosForTarget(settings.target)) {
        stage.mapArrow = target->cell;
        stage.target = target->object;
        found = target->world;
    }
    const auto& mission = getParadeMissionController().getCurrentMission().mission;
    const auto building = settings.showsMission && mission ? mission->getRandomUnmarkedBuilding() : nullptr;
    return building ? building->getProp().getLoc() : found;
}

void zoomTo(const CameraMove& zoom, pelk::Vec2 place) {
    quarlo::CameraController& camera = quarlo::cameraController();
    double level = zoom.level.value_or(camera.getZoomValue());
    if (zoom.percentage) {
        level = camera.getZoomMin() +
                std::min(*zoom.percentage, 1.0) * (camera.getZoomMax() - camera.getZoomMin());
    }
    camera.seekZoom(level, zoom.seconds, place, pelk::ease::out);
}

}  // namespace

static void readFields(TableRow& row, CameraMove& zoom) {
    row.read({{"level", zoom.level},
              {"percentage", zoom.percentage},
              {"time", zoom.seconds},
              {"pos", zoom.place}});
}

void readFields(TableRow& row, CameraSettings& camera) {
    row.read({{"target", camera.target},
              {"target_offset", camera.targetOffset},
              {"parade_mission", camera.showsMission},
              {"lock_camera", camera.locks},
              {"camera_position", camera.place},
              {"snap_to_position", camera.jumps},
              {"zoom", camera.zoom}});
}

StepEffectPointer moveCamera(const CameraSettings& settings, StepStage& stage) {
    StepEffectPointer lock = settings.locks ? std::make_unique<CameraLock>() : nullptr;
    const std::optional<pelk::Vec2> target = findTarget(settings, stage);
    if (settings.place) {
        quarlo::CameraController& camera = quarlo::cameraController();
        settings.jumps ? camera.forceCameraPosition(*settings.place) : camera.setPosition(*settings.place);
    }
    if (const auto& zoom = settings.zoom) {
        const std::optional<pelk::Vec2> place = target ? *target + settings.targetOffset : zoom->place;
        if (place) zoomTo(*zoom, *place);
    }
    return lock;
}

}  // namespace vandrel
