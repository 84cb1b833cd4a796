#include "vandrel/ui/hud/book/MissingBuildings.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using quarlo::LocalizedString, quarlo::tr;

/// In front of the building.
constexpr double inFront = 120;
constexpr double arrowHeight = 150;
/// The part of the screen that the helper on the right, and the buttons above and below, leave free.
constexpr double freeWidth = 0.6, freeHeight = 0.7;
/// So little more than that still shows.
constexpr double bearableCut = 1.2;

LocalizedString textFor(std::size_t missing) {
    if (missing == 1) {
        return tr("BOOK_MISSION_BUILDING_NOT_BUILT",
                  "You need to have a building built on this spot to start this mission");
    }
    return format(
        tr("BOOK_MISSION_BUILDINGS_NOT_BUILT",
           "You need to have ${numMissingBuildings} buildings built on these spots to start this mission"),
        {{"numMissingBuildings", missing}});
}

/// To the first one, as near as the camera is; further away where another one or its arrow would be hidden.
void lookAt(const std::vector<std::shared_ptr<Structure>>& buildings) {
    const auto placeOf = [](const Structure& building) {
        return getMapController().getMap().getGeometry().getWorldPosFromCell(building.getCellPos());
    };
    const pelk::Vec2 first = placeOf(*buildings.front());
    pelk::Rect all{first.x, first.y, first.x, first.y};
    for (const auto& building : buildings) {
        const double top = BubbleBase::heightOver(building->getVerticalSize()) + arrowHeight;
        all = all.with(placeOf(*building)).with(placeOf(*building) + pelk::Vec2{0, top});
    }
    quarlo::CameraController& camera = quarlo::cameraController();
    const double near = camera.getCamera()->getScl().x, far = camera.getZoomMax();
    const auto [width, height] = quarlo::renderService().getWindowSize();
    const double needed = std::max(all.width() / (width * freeWidth), all.height() / (height * freeHeight));
    // Some lie at opposite ends of the city: then the first one stays in the middle.
    if (buildings.size() == 1 || needed > far * bearableCut) return void(camera.seekZoom(near, 1.5, first));
    const double zoom = std::clamp(needed, near, far);
    camera.seekZoom(zoom, 1.5, all.center() + pelk::Vec2{width * (1 - freeWidth) / 2 * zoom, 0});
}

}  // namespace

void MissingBuildings::showRequiredBuildingsPositionsOnMap(const BookMission& mission) {
    hide();
    const auto missing = unfinishedBuildings(mission);
    if (missing.empty()) return;
    getMapController().getFunMap().freeCamera();
    lookAt(missing);
    _helper->setOnCloseCallback([this] { hide(); });
    pointAt(missing);
    _mission = mission;
    _following = quarlo::GameLoop([this](double) { followWork(); });
    quarlo::events().addEventHandler(*this, {LeavingCity::name});
}

void MissingBuildings::pointAt(const std::vector<std::shared_ptr<Structure>>& missing) {
    if (missing.size() != _arrows.size()) {
        _helper->show("ftue_button_popup_se",
                      {.consequentText = {textFor(missing.size())}, .closePopupOnTextOver = true});
    }
    for (const auto& arrow : std::exchange(_arrows, {})) arrow->destroy();
    for (const auto& building : missing) {
        const auto arrow = std::make_shared<ArrowPointer>(building->getLayer(), building);
        arrow->setPriority(building->getPriority() + inFront);
        arrow->sinkWithSigns();
        arrow->show();
        _arrows.push_back(arrow);
    }
}

/// The player begins to build while she still speaks. Each step puts another structure on the spot, which
/// knows nothing of the arrow.
void MissingBuildings::followWork() {
    const auto hasLostIt = [](const std::shared_ptr<ArrowPointer>& arrow) {
        const auto building = arrow->getOwner<Structure>();
        return !building || building->isDestroyed();
    };
    if (std::ranges::none_of(_arrows, hasLostIt)) return;
    const auto missing = unfinishedBuildings(_mission);
    missing.empty() ? hide() : pointAt(missing);
}

void MissingBuildings::hide() {
    if (_arrows.empty()) return;
    _following.stop();
    quarlo::events().removeEventHandler(*this);
    getMapController().getFunMap().callCameraBack();
    _helper->hide();
    for (const auto& arrow : std::exchange(_arrows, {})) {
        arrow->hide();
        arrow->destroy();
    }
}

}  // namespace vandrel
