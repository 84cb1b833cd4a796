#include "vandrel/ui/hud/book/MissingBuildings.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using quarlo::LocalizedString, quarlo::tr;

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

using Arrows = std::vector<std::shared_ptr<ArrowPointer>>;

/// What the coins above, the buttons below and the helper on the right leave free for the middle of an arrow.
pelk::Rect freePart(pelk::Size screen) {
    const double unit = quarlo::unpacker().multiplier("ui");
    return {60 * unit, 190 * unit, screen.width - 780 * unit, screen.height - 340 * unit};
}

/// Where on the map they stand once the camera has that zoom.
pelk::Rect areaOf(const Arrows& arrows, double zoom) {
    const pelk::Vec2 first = arrows.front()->placeAtZoom(zoom);
    pelk::Rect area{first.x, first.y, first.x, first.y};
    for (const auto& arrow : arrows) area = area.with(arrow->placeAtZoom(zoom));
    return area;
}

/// To the first one, as near as the camera is; further away where that shows others, too.
void lookAt(const Arrows& arrows) {
    quarlo::CameraController& camera = quarlo::cameraController();
    const double farthest = camera.getZoomMax();
    const pelk::Size screen = quarlo::renderService().getWindowSize();
    const pelk::Rect free = freePart(screen);
    const auto zoomFor = [&](const Arrows& shown) {
        const pelk::Rect area = areaOf(shown, farthest);
        return std::max(area.width() / free.width(), area.height() / free.height());
    };
    Arrows shown;
    for (const auto& arrow : arrows) {
        shown.push_back(arrow);
        if (zoomFor(shown) > farthest) shown.pop_back();
    }
    const double zoom = std::max(camera.getCamera()->getScl().x, zoomFor(shown));
    const auto [x, y] = free.center();
    camera.seekZoom(
        zoom, 1.5,
        areaOf(shown, zoom).center() + pelk::Vec2{screen.width / 2 - x, y - screen.height / 2} * zoom);
}

}  // namespace

void MissingBuildings::showRequiredBuildingsPositionsOnMap(const BookMission& mission) {
    hide();
    const auto missing = unfinishedBuildings(mission);
    if (missing.empty()) return;
    getMapController().getFunMap().freeCamera();
    _helper->setOnCloseCallback([this] { hide(); });
    pointAt(missing);
    lookAt(_arrows);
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
        arrow->setPriority(building->getPriority() + InFront::arrow);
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
