#include "vandrel/ui/hud/parade/RoadDesigner.h"

#include "pelk/base/Json.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/parade/planningLayout.h"

#include <cmath>
#include <string>

namespace vandrel {
namespace {

using namespace quarlo;

constinit const Logger roadDesignerLog(RoadDesigner::kClassName);

constexpr const char* skin = "road_designer";
constexpr double waveStep = 0.05;  // seconds from an arrow to the next one

UIDescription roadLayout() {
    return planningLayout(
        {.skin = skin,
         .strings = {{"BOTTOM_MENU2", tr("ROAD_DESIGNER_REROUTE", "Re-route")}},
         .highlighting = {pressable("re-route", {"re-route_icon"})}},
        {.skin = skin,
         .strings = {{"ROUTE_INFO_2", tr("ROAD_DESIGNER_PARADE_DRAW", "Draw a route for the parade!")}},
         .textboxscale = {{"ROUTE_INFO_1", {5, 1}}, {"ROUTE_INFO_2", {5, 1}}}});
}

/// Marks stand among the houses around them.
double orderOn(Cell cell) { return getMap().getCellPriority(cell).value_or(100); }

void sayTooShort() {
    screens().showMessage(
        {.title = tr("ROADDESIGNER_SHORTPATH_POPUP_TITLE", "Path too short"),
         .text = tr("ROADDESIGNER_SHORTPATH_POPUP_CONTENT", "Your path is too short. Try extending it!"),
         .buttons = {{.title = tr("ROADDESIGNER_SHORTPATH_POPUP_OK", "OK"), .skin = Message::Style::red}}});
}

/// For developers.
void logRoute(const ParadeRoute::Path& path) {
    pelk::Json cells;
    for (const Cell cell : path) cells.push_back({cell.x, cell.y});
    roadDesignerLog.info("Route:", cells);
}

}  // namespace

RoadDesigner::RoadDesigner()
    : _route(getMap()),
      _view(UIFactory().createUI(roadLayout())),
      _buttons(_view->getElementById<Rig>("parade_buttons")),
      _info(_view->getElementById<Rig>("text")),
      _start(getMap().getObjectLayer(), getMap(), RoadDesignElement::Type::pin,
             tables().map.designIndicators.start),
      _goal(getMap().getObjectLayer(), getMap(), RoadDesignElement::Type::pin,
            tables().map.designIndicators.start),
      _arrows(getMap()) {
    analyticsScreen = "Road Designer";
    _buttons->onTap("cancel", [this] {
        removePath();
        _isStarted = false;
        _cancel();
    });
    _buttons->onTap("re-route", [this] {
        _route.removePath();
        showRoute();
    });
    _buttons->onTap("start", [this] {
        if (!isReady()) return sayTooShort();
        logRoute(getPath());
        _done();
    });
}

RoadDesigner::~RoadDesigner() {
    for (RoadDesignElement* pin : {&_start, &_goal}) pin->destroy();
}

void RoadDesigner::show(std::shared_ptr<pelk::Layer> layer) {
    audioService().playSound("popup_open");
    _view->show(std::move(layer));
    _buttons->animateToTime(1, 0.65, pelk::ease::elasticOut);
}

void RoadDesigner::hide() {
    audioService().playSound("popup_close");
    stop();
    _view->hide();
}

void RoadDesigner::start(int flotillaLength, std::optional<ParadeRoute::Path> route) {
    _isStarted = true;
    _route.setFlotillaLength(flotillaLength);
    if (route) setPath(std::move(*route));
    if (getPath().empty()) cameraController().seekZoomOut(1.5, cameraController().getCenter());
    showRoute();
    startWave();
}

void RoadDesigner::stop() {
    _isStarted = false;
    _route.release();
    for (RoadDesignElement* pin : {&_start, &_goal}) pin->hide();
    _arrows.clear();
}

void RoadDesigner::showRoute() {
    const ParadeRoute::Path& path = _route.getPath();
    const auto stick = [](RoadDesignElement& pin, const Cell* place) {
        if (!place) return pin.hide();
        pin.setPos(*place);
        pin.setPriority(orderOn(*place));
        pin.show();
    };
    stick(_start, path.empty() ? nullptr : &path.front());
    stick(_goal, path.size() < 2 ? nullptr : &path.back());

    _arrows.clear();
    for (std::size_t i = 1; i + 1 < path.size(); ++i) {
        const auto from = directionTo(path[i - 1], path[i]), to = directionTo(path[i + 1], path[i]);
        const auto arrow = from && to ? _arrows.place(path[i], *from, *to) : nullptr;
        if (!arrow) continue;
        arrow->setPriority(orderOn(path[i]));
        for (SkeletonObject* skeleton : arrow->getRigSkeletons()) skeleton->setForceTime(0);
    }

    const double metres = tables().parade.roadLength;
    _info->setString("ROUTE_INFO_1",
                     format(tr("ROAD_DESIGNER_PARADE_LENGTH", "Parade length: ${current}/${total} m"),
                            {{"current", static_cast<double>(path.size()) * metres},
                             {"total", _route.getLimit() * metres}}));
}

void RoadDesigner::startWave() {
    double delay = 0;
    for (const auto& arrow : _arrows.getShown()) {
        delay += waveStep;
        for (SkeletonObject* skeleton : arrow->getRigSkeletons()) {
            const double length = skeleton->getAnimationLength();
            if (length > 0) skeleton->setStartTime(length - std::fmod(delay, length));
            skeleton->setForceTime({});
        }
    }
}

Cell RoadDesigner::cellAt(const Touch& touch) const {
    return getMap().getGeometry().getCellPosFromWorld(touch.getWorldPosition(*getMap().getObjectLayer()) +
                                                      _grip);
}

void RoadDesigner::takePin(const Touch& touch) {
    const pelk::Vec2 finger = touch.getWorldPosition(*getMap().getObjectLayer());
    _grip = {};
    for (const RoadDesignElement* pin : {&_goal, &_start}) {
        if (pin->isShowing() && pin->intersects(finger)) _grip = pin->getProp().getLoc() - finger;
    }
}

bool RoadDesigner::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (_view->handleTouch(touch)) return true;
    if (!_isStarted) return false;
    const ParadeRoute::Path before = _route.getPath();
    if (touch->getType() == Touch::Type::down) {
        takePin(*touch);
        _route.grab(cellAt(*touch));
    } else if (touch->getType() == Touch::Type::move) {
        _route.drag(cellAt(*touch));
    }
    if (!_route.isHeld()) return false;

    touch->setHandled(true);
    if (_route.getPath() != before) showRoute();
    if (touch->isDismissed()) {
        _route.release();
        startWave();
    }
    return true;
}

}  // namespace vandrel
