#include "vandrel/ui/hud/parade/ParadeStartDesigner.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/RoadDesignElement.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/street/ParadeVisibilityHandler.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/ui/hud/parade/planningLayout.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

using namespace quarlo;
using Start = ParadeStartDesigner::Start;

UIDescription layout() {
    return planningLayout({}, {.offsets = {{"SELECT_LOCATION_AND_DIRECTION", {0, 70}}},
                               .textboxscale = {{"SELECT_LOCATION_AND_DIRECTION", {1.45, 3}}}});
}

StructureMap& map() { return mapController().getMap(); }

bool fits(Cell cell) { return parade().flotilla() && parade().flotilla()->isPosValid(cell); }
bool hasFun(Cell cell) { return mapController().getFunMap().hasFun(cell); }

/// The pin may be dragged across roadworks, though no parade can begin there.
bool canDragOver(Cell cell) {
    if (!hasFun(cell)) return false;
    if (fits(cell)) return true;
    return std::ranges::any_of(blockOf(cell), [](Cell part) {
        return std::dynamic_pointer_cast<Roadworks>(map().getObjectOnCell(part)) != nullptr;
    });
}

/// The place nearest to a tap on a street. A street is drawn wider than the cells that floats drive on, so a
/// tap may miss them.
std::optional<Cell> findStreetNear(pelk::Vec2 world) {
    const quarlo::MapGeometry& cells = map().getGeometry();
    const Cell touched = cells.cellAt(world);
    std::optional<Cell> nearest;
    double least = 0;
    for (int x = -1; x <= 2; ++x) {
        for (int y = -2; y <= 1; ++y) {
            const Cell place = touched + Cell{x, y};
            if (!canDragOver(place)) continue;
            const pelk::Vec2 middle = (cells.centerOf(place) + cells.centerOf(place + Cell{-1, 1})) * 0.5;
            const double distance = std::hypot(middle.x - world.x, middle.y - world.y);
            if (nearest && distance >= least) continue;
            nearest = place;
            least = distance;
        }
    }
    return nearest;
}

std::optional<Start> lastLaunch() {
    const auto& launch = player().getLastParadeLaunch();
    return launch ? std::optional(Start{launch->cell, launch->direction}) : std::nullopt;
}

/// What a story leads to: its houses in their order, all else from the nearest on.
std::vector<Cell> goalsOf(const BookMission& story, Cell start) {
    std::vector<Cell> goals;
    // Their numbers stand above the roofs.
    constexpr Cell above{-5, 5};
    for (const Cell house : story.markedBuildings) goals.push_back(house + above);
    if (!goals.empty()) return goals;
    goals = story.stars;
    for (const BookMission::Letter& letter : story.wordLetters) goals.push_back(letter.cell);
    std::ranges::stable_sort(goals, {}, [&](Cell goal) { return stepsBetween(goal, start); });
    return goals;
}

/// Shows the start, and as many of the story's goals as the screen has room for.
void lookAtStart(Cell start) {
    // The rest lies under the coins, the story's signs and the buttons.
    constexpr double clearWidth = 0.8, clearHeight = 0.56;
    CameraController& camera = cameraController();
    const pelk::Size screen = renderService().getWindowSize();
    const quarlo::MapGeometry& cells = map().getGeometry();
    const auto zoomFor = [&](const pelk::Rect& view) {
        return std::max(view.width() / (screen.width * clearWidth),
                        view.height() / (screen.height * clearHeight));
    };
    const pelk::Vec2 place = cells.centerOf(start);
    pelk::Rect view{place.x, place.y, place.x, place.y};
    if (const auto& story = parade().getBookMissionController().getMission()) {
        for (const Cell cell : goalsOf(*story, start)) {
            const pelk::Rect larger = view.with(cells.centerOf(cell));
            if (zoomFor(larger) > camera.getZoomMax()) break;
            view = larger;
        }
    }
    const double usual = (camera.getZoomMin() + camera.getZoomMax()) / 2;
    camera.seekZoom(std::max(usual, zoomFor(view)), 1.5, view.center());
}

}  // namespace

ParadeStartDesigner::ParadeStartDesigner(std::optional<Start> saved, std::function<void()> start,
                                         std::function<void()> cancel)
    : _onStart(std::move(start)),
      _view(UIFactory().createUI(layout())),
      _buttons(_view->getElementById<Rig>("parade_buttons")),
      _info(_view->getElementById<Rig>("text")) {
    analyticsScreen = "Parade Start Designer";
    _buttons->onTap("cancel", std::move(cancel));
    _buttons->onTap("start", [this] {
        if (isReady()) return _onStart();
        screens().showMessage(
            {.title = tr("PARADE_START_DESIGNER_NO_POSITION_TITLE", "No Start Position"),
             .text = tr("PARADE_START_DESIGNER_NO_POSITION_CONTENT",
                        "You have not selected your start location. Press on fun road to choose it!"),
             .buttons = {
                 {.title = tr("PARADE_START_DESIGNER_NO_POSITION_OK", "OK"), .skin = Message::Style::red}}});
    });

    using Type = RoadDesignElement::Type;
    const auto& layer = map().getObjectLayer();
    _pin = std::make_shared<RoadDesignElement>(layer, map(), Type::pin, tables().map.routeStart);
    for (int direction = 1; direction <= 4; ++direction) {
        for (auto& marker : markersOf(direction)) {
            marker =
                std::make_unique<RoadDesignElement>(layer, map(), Type::roadIndicator, arrowTo(direction));
        }
    }
    chooseStart(saved);
    events().fire(GameEvents::PARADE_START_DESIGNER_START);
}

ParadeStartDesigner::~ParadeStartDesigner() {
    _pin->destroy();
    for (Markers& way : _markers) {
        for (const auto& marker : way) marker->destroy();
    }
}

void ParadeStartDesigner::chooseStart(std::optional<Start> saved) {
    const auto forced = parade().getBookMissionController().getForcePosition();
    _isForced = forced.has_value();
    const bool mayChoose = player().getPermanentTrigger(PermanentTriggers::CAN_CHANGE_PARADE_START);
    std::optional<Start> wish = forced       ? Start{forced->cell, forced->direction}
                                : !mayChoose ? FTUE_START
                                : saved      ? saved
                                             : lastLaunch();
    if (wish && (!fits(wish->cell) || (!_isForced && !hasFun(wish->cell)))) wish.reset();
    _start = wish.value_or(DEFAULT_START);
    moveTo(_start.cell);
    lookAtStart(_start.cell);
}

void ParadeStartDesigner::moveTo(Cell cell) {
    _start.cell = cell;
    _pin->setPos(cell);
    _pin->setPriority(StructureMap::TOP_PRIORITY);
    _pin->show();
    for (int direction = 1; direction <= 4; ++direction) {
        Cell place = cell;
        bool isOpen = true;
        for (const auto& marker : markersOf(direction)) {
            place = place + dirVector(direction);
            isOpen = isOpen && fits(place);
            if (!isOpen) {
                marker->hide();
                continue;
            }
            marker->setPos(place);
            marker->setPriority(map().getBackground().getOrder() + 50);
            marker->show();
        }
    }
    int direction = _start.direction;
    for (int other = 1; other <= 4 && !isOffered(direction); ++other) direction = other;
    turnTo(isOffered(direction) ? direction : _start.direction);
}

bool ParadeStartDesigner::isOffered(int direction) const {
    return _markers[static_cast<std::size_t>(direction - 1)].front()->isShowing();
}

void ParadeStartDesigner::seeThroughHousesAt(std::optional<Start> start) {
    const auto forEachCell = [](const Start& way, auto visit) {
        Cell cell = way.cell;
        for (int i = 0; i <= DIRECTION_MARKER_LENGTH; ++i, cell = cell + dirVector(way.direction))
            visit(cell);
    };
    ParadeVisibilityHandler& houses = visibilityHandler();
    if (_seenThrough) forEachCell(*_seenThrough, [&](Cell cell) { houses.concealObjectAt(cell, _pin); });
    _seenThrough = start;
    if (_seenThrough) forEachCell(*_seenThrough, [&](Cell cell) { houses.revealObjectAt(cell, _pin); });
}

void ParadeStartDesigner::turnTo(int direction) {
    _start.direction = direction;
    seeThroughHousesAt(_start);
    for (int way = 1; way <= 4; ++way) {
        using Choice = RoadDesignElement::Choice;
        for (const auto& marker : markersOf(way)) {
            if (!marker->isShowing()) continue;
            marker->setChoice(way == direction ? Choice::chosen
                              : _isForced      ? Choice::barred
                                               : Choice::possible);
        }
    }
    if (parade().getBookMissionController().isDoingMission()) return;
    setActionState(ActionStates::ParadeStartDesigner,
                   {{"dir", direction}, {"x", _start.cell.x}, {"y", _start.cell.y}});
}

bool ParadeStartDesigner::isReady() const { return fits(_start.cell); }

void ParadeStartDesigner::show(std::shared_ptr<pelk::Layer> layer) {
    audioService().playSound("popup_open");
    _view->show(std::move(layer));
    moveTo(_start.cell);
    _info->setString("SELECT_LOCATION_AND_DIRECTION",
                     _isForced ? tr("ROAD_DESIGNER_PARADE_CHOOSE_START_FORCED",
                                    "This story's parade always starts right here.")
                               : tr("ROAD_DESIGNER_PARADE_CHOOSE_START",
                                    "Choose a start position and direction for the parade!"));
    if (_choosing.isLocked()) _info->hide();
    _buttons->setForceTime({});
    _buttons->animateToTime(1, 0.65, pelk::ease::elasticOut);
    if (player().getPermanentTrigger(PermanentTriggers::CAN_CHANGE_PARADE_START)) {
        events().fire(GameEvents::PREPARE_PARADE_POSITION);
    }
}

void ParadeStartDesigner::hide() {
    audioService().playSound("popup_close");
    _view->hide();
    setActionState();
    // The market may cover it, and what is bought there looks for its place on the same streets.
    _pin->hide();
    seeThroughHousesAt({});
    for (Markers& way : _markers) {
        for (const auto& marker : way) marker->hide();
    }
}

quarlo::Hold ParadeStartDesigner::hold() {
    _info->hide();
    return _choosing.hold();
}

bool ParadeStartDesigner::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (_view->handleTouch(touch)) return true;
    // What lies on the buttons is meant for them, also when they refuse.
    if (_buttons->isTouchInside(*touch) && !touch->hasMoved()) return true;
    if (_choosing.isLocked() || _isForced || !_view->isShowing()) return false;

    const pelk::Vec2 world = touch->getWorldPosition(*map().getObjectLayer());
    const pelk::Vec2 way = touch->getDistance();
    const bool hasMoved = way.x + way.y >= TOUCH_TAP_MOVED_DISTANCE * system().getDensityFactor();
    bool isTaken = false;
    switch (touch->getType()) {
        case Touch::Type::down:
            isTaken = _isDragging = _pin->intersects(world);
            break;
        case Touch::Type::move:
            isTaken = _isDragging && hasMoved && dragTo(map().getGeometry().cellAt(world));
            break;
        case Touch::Type::up:
            if (!hasMoved && touch->getElapsedTime() <= TOUCH_TAP_DURATION) tap(world);
            isTaken = std::exchange(_isDragging, false);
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
        if (place != _start.cell) moveTo(place);
        return true;
    }
    return false;
}

void ParadeStartDesigner::tap(pelk::Vec2 world) {
    if (_pin->intersects(world)) {
        for (int turn = 1; turn < 4; ++turn) {
            const int next = wrapDir(_start.direction + turn);
            if (isOffered(next)) return turnTo(next);
        }
        return;
    }
    bool isOnMarker = false;
    for (int way = 4; way >= 1; --way) {
        const bool isTouched = std::ranges::any_of(markersOf(way), [&](const auto& marker) {
            return marker->isShowing() && marker->intersects(world);
        });
        if (isTouched && way != _start.direction) return turnTo(way);
        isOnMarker |= isTouched;
    }
    // A tap on another street fetches the pin, which may be far off the screen by now.
    const auto street = isOnMarker ? std::nullopt : findStreetNear(world);
    if (street && street != _start.cell) moveTo(*street);
}

}  // namespace vandrel
