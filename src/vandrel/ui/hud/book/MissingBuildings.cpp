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
/// How high the arrow over a building reaches, by the height of its roof.
constexpr double arrowHeight = 1.2;
/// What the helper on the right, and the buttons above and below, leave free, in parts of the screen.
constexpr pelk::Size freePart{0.55, 0.68};
/// From the upper left. In far views the arrows sink below it.
constexpr pelk::Vec2 freeMiddle{0.36, 0.39};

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

/// To the first one, as near as the camera is; further away where that shows others, too.
void lookAt(const std::vector<std::shared_ptr<Structure>>& buildings) {
    const auto arrowOver = [](const Structure& building) {
        const quarlo::MapGeometry& map = getMapController().getMap().getGeometry();
        return map.getWorldPosFromCell(building.getCellPos()) + map.middleOf(building.getCellSize()) +
               pelk::Vec2{0, BubbleBase::heightOver(building.getVerticalSize()) * arrowHeight};
    };
    const auto [width, height] = quarlo::renderService().getWindowSize();
    const pelk::Size free{width * freePart.width, height * freePart.height};
    const auto zoomFor = [free](const pelk::Rect& arrows) {
        return std::max(arrows.width() / free.width, arrows.height() / free.height);
    };
    quarlo::CameraController& camera = quarlo::cameraController();
    const pelk::Vec2 first = arrowOver(*buildings.front());
    pelk::Rect arrows{first.x, first.y, first.x, first.y};
    for (const auto& building : buildings) {
        const pelk::Rect more = arrows.with(arrowOver(*building));
        if (zoomFor(more) <= camera.getZoomMax()) arrows = more;
    }
    const double zoom = std::max(camera.getCamera()->getScl().x, zoomFor(arrows));
    camera.seekZoom(
        zoom, 1.5,
        arrows.center() + pelk::Vec2{width * (0.5 - freeMiddle.x), height * (freeMiddle.y - 0.5)} * zoom);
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
