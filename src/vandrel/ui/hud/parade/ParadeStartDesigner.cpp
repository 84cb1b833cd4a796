#include "vandrel/ui/hud/parade/ParadeStartDesigner.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/hud/parade/planningLayout.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using Start = ParadeStartDesigner::Start;

struct BOTTOM_LEFT_TEXTS {
    static LocalizedString DEFAULT() {
        return tr("ROAD_DESIGNER_PARADE_CHOOSE_START",
                  "Choose a start position and direction for the parade!");
    }
    static LocalizedString FORCED_POSITION() {
        return tr("ROAD_DESIGNER_PARADE_CHOOSE_START_FORCED",
                  "Parade start location and direction is fixed in this mission.");
    }
};

UIDescription startLayout() {
    return planningLayout({}, {.offsets = {{"SELECT_LOCATION_AND_DIRECTION", {0, 70}}},
                               .textboxscale = {{"SELECT_LOCATION_AND_DIRECTION", {1.45, 3}}}});
}

bool fits(Cell cell) { return parade().flotilla() && parade().flotilla()->isPosValid(cell); }
bool hasFun(Cell cell) { return getMapController().getFunMap().hasFun(cell); }

/// The pin may be dragged across roadworks, though no parade can begin there.
bool canDragOver(Cell cell) {
    const auto isMovable = [](const MapObject& object) {
        return Flotilla::isProtesters(object) || dynamic_cast<const Roadworks*>(&object) != nullptr;
    };
    return hasFun(cell) && parade().flotilla() && parade().flotilla()->isPosValid(cell, isMovable);
}

std::optional<Start> lastLaunch() {
    const auto& launch = getPlayer().getLastParadeLaunch();
    return launch ? std::optional(Start{launch->cell, launch->direction}) : std::nullopt;
}

}  // namespace

ParadeStartDesigner::ParadeStartDesigner()
    : _view(UIFactory().createUI(startLayout())),
      _buttons(_view->getElementById<Rig>("parade_buttons")),
      _info(_view->getElementById<Rig>("text")) {
    analyticsScreen = "Parade Start Designer";
    _buttons->onTap("cancel", [this] {
        reset();
        _onCancel();
    });
    _buttons->onTap("start", [this] {
        if (isReady()) return _onDone();
        screens().showMessage(
            {.title = tr("PARADE_START_DESIGNER_NO_POSITION_TITLE", "No Start Position"),
             .text = tr("PARADE_START_DESIGNER_NO_POSITION_CONTENT",
                        "You have not selected your start location. Press on fun road to choose it!"),
             .buttons = {
                 {.title = tr("PARADE_START_DESIGNER_NO_POSITION_OK", "OK"), .skin = Message::Style::red}}});
    });

    using Type = RoadDesignElement::Type;
    const auto& layer = getMap().getObjectLayer();
    _pin =
        std::make_unique<RoadDesignElement>(layer, getMap(), Type::pin, tables().map.designIndicators.start);
    for (int direction = 1; direction <= 4; ++direction) {
        for (auto& marker : markersOf(direction)) {
            marker =
                std::make_unique<RoadDesignElement>(layer, getMap(), Type::roadIndicator, arrowTo(direction));
        }
    }
}

ParadeStartDesigner::~ParadeStartDesigner() {
    _pin->destroy();
    for (Markers& way : _markers) {
        for (const auto& marker : way) marker->destroy();
    }
}

void ParadeStartDesigner::start() {
    _isStarted = true;
    _position.reset();
    _direction.reset();
    _forced = parade().getBookMissionController().getForcePosition();
    const std::optional<Start> candidate = findCandidate();
    if (candidate && fits(candidate->cell) && (_forced || hasFun(candidate->cell))) {
        moveTo(candidate->cell);
        if (isOffered(candidate->direction)) turnTo(candidate->direction);
    } else {
        moveTo(DEFAULT_START_POS);
        turnTo(DEFAULT_START_DIR);
    }
    CameraController& camera = cameraController();
    camera.seekZoom((camera.getZoomMin() + camera.getZoomMax()) / 2, 1.5,
                    getMap().getGeometry().getWorldPosFromCell(*_position));
    _loadData.reset();
    events().fire(GameEvents::PARADE_START_DESIGNER_START);
}

std::optional<Start> ParadeStartDesigner::findCandidate() const {
    if (_forced) return _forced;
    if (!hasTrigger(PermanentTriggers::CAN_CHANGE_PARADE_START)) return FTUE_START_POS;
    return _loadData ? _loadData : lastLaunch();
}

void ParadeStartDesigner::stop() {
    _isStarted = _isDragging = false;
    hideMarks();
    setActionState();
}

void ParadeStartDesigner::reset() {
    _isDragging = false;
    hideMarks();
    setActionState();
    _position.reset();
}

void ParadeStartDesigner::hideMarks() {
    _pin->hide();
    for (Markers& way : _markers) {
        for (const auto& marker : way) marker->hide();
    }
}

void ParadeStartDesigner::moveTo(Cell cell) {
    _position = cell;
    const double ground = getMap().getBackground().getOrder();
    _pin->setPos(cell);
    _pin->setPriority(ground + 60);
    _pin->show();
    for (int direction = 1; direction <= 4; ++direction) {
        Cell place = cell;
        bool isOpen = true;
        for (const auto& marker : markersOf(direction)) {
            place = place + getDirVector(direction);
            isOpen = isOpen && fits(place);
            if (!isOpen) {
                marker->hide();
                continue;
            }
            marker->setPos(place);
            marker->setPriority(ground + 50);
            marker->show();
        }
    }
    for (int other = 1; other <= 4 && !(_direction && isOffered(*_direction)); ++other) {
        if (isOffered(other)) _direction = other;
    }
    highlight();
}

bool ParadeStartDesigner::isOffered(int direction) const {
    return _markers[static_cast<std::size_t>(direction - 1)].front()->isShowing();
}

void ParadeStartDesigner::turnTo(int direction) {
    _direction = direction;
    highlight();
}

void ParadeStartDesigner::highlight() {
    using Choice = RoadDesignElement::Choice;
    for (int way = 1; way <= 4; ++way) {
        for (const auto& marker : markersOf(way)) {
            if (!marker->isShowing()) continue;
            marker->setIsGhost(way == _direction ? Choice::chosen
                               : _forced         ? Choice::barred
                                                 : Choice::possible);
        }
    }
    if (parade().getBookMissionController().isDoingMission()) return;
    setActionState(ActionStates::ParadeStartDesigner,
                   {{"dir", _direction.value_or(0)}, {"x", _position->x}, {"y", _position->y}});
}

bool ParadeStartDesigner::isReady() const { return _position && _direction && fits(*_position); }

void ParadeStartDesigner::show(std::shared_ptr<pelk::Layer> layer) {
    audioService().playSound("popup_open");
    _view->show(std::move(layer));
    // The market may have covered it meanwhile.
    if (!std::exchange(_isStarted, true) && _position) moveTo(*_position);
    _info->setString("SELECT_LOCATION_AND_DIRECTION",
                     _forced ? BOTTOM_LEFT_TEXTS::FORCED_POSITION() : BOTTOM_LEFT_TEXTS::DEFAULT());
    if (_choosing.isLocked()) _info->hide();
    _buttons->setForceTime({});
    _buttons->animateToTime(1, 0.65, pelk::ease::elasticOut);
    if (hasTrigger(PermanentTriggers::CAN_CHANGE_PARADE_START)) {
        events().fire(GameEvents::PREPARE_PARADE_POSITION);
    }
}

void ParadeStartDesigner::hide() {
    audioService().playSound("popup_close");
    stop();
    _view->hide();
}

quarlo::Hold ParadeStartDesigner::hold() {
    _info->hide();
    return _choosing.hold();
}

bool ParadeStartDesigner::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (_view->handleTouch(touch)) return true;
    // What lies on the buttons is meant for them, also when they refuse.
    if (_buttons->isTouchInside(*touch) && !touch->hasMoved()) return true;
    if (_choosing.isLocked() || _forced || !_isStarted) return false;

    const pelk::Vec2 world = touch->getWorldPosition(*getMap().getObjectLayer());
    const pelk::Vec2 way = touch->getDistance();
    const bool hasMoved = way.x + way.y >= TOUCH_TAP_MOVED_DISTANCE * system().getDensityFactor();
    bool isTaken = false;
    switch (touch->getType()) {
        case Touch::Type::down:
            isTaken = _isDragging = !_position || _pin->intersects(world);
            break;
        case Touch::Type::move:
            isTaken = _isDragging && hasMoved && dragTo(getMap().getGeometry().getCellPosFromWorld(world));
            break;
        case Touch::Type::up:
            if (!hasMoved && !touch->onlyDrags && touch->getElapsedTime() <= TOUCH_TAP_DURATION && _position)
                tap(world);
            isTaken = _position && std::exchange(_isDragging, false);
            break;
        default:
            break;
    }
    if (isTaken) touch->setHandled(true);
    return isTaken;
}

/// A place is named by its left cell, and a street is two cells wide: the finger may be on the other one.
bool ParadeStartDesigner::dragTo(Cell cell) {
    for (const Cell place : {cell, cell + Cell{1, -1}}) {
        if (!canDragOver(place)) continue;
        if (place != _position) moveTo(place);
        return true;
    }
    return false;
}

void ParadeStartDesigner::tap(pelk::Vec2 world) {
    if (_pin->intersects(world)) {
        for (int turn = 1; turn < 4 && _direction; ++turn) {
            const int next = wrapDir(*_direction + turn);
            if (isOffered(next)) return turnTo(next);
        }
        return;
    }
    for (int way = 4; way >= 1; --way) {
        const bool isTouched = std::ranges::any_of(markersOf(way), [&](const auto& marker) {
            return marker->isShowing() && marker->intersects(world);
        });
        if (isTouched) return turnTo(way);
    }
}

}  // namespace vandrel
