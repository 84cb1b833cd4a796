#include "vandrel/ui/hud/parade/SnakeController.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/localization/durations.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/popups/Popup.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constinit const Logger snakeControllerLog("vandrel.ui.hud.parade.SnakeController");

UIDescription part(const char* id, UIPosition position, RigSettings settings) {
    return {.id = id,
            .position = position,
            .depth = 100,
            .method = "ui",
            .comesAndGoes = true,
            .rig = rig(std::move(settings))};
}

UIDescription snakeLayout() {
    const LocalizedString time = tr("SNAKE_HUD_TITLE_TIME", "Time");
    return {.size = renderService().getWindowSize(),
            .children = {
                part("fun_view", {right, top},
                     {.file = "ui/main_screen/snake_spread_fun.json",
                      .animations =
                          {{"show", "appear"}, {"idle", "idle"}, {"hide", "disappear"}, {"grow", "grow"}},
                      .strings = {{"TITLE_SPREAD_FUN", tr("SNAKE_HUD_TITLE_SPREAD_FUN", "Fun spread:")},
                                  {"FUN_VALUE", "0"}}}),
                part("time_view", {center, top},
                     {.file = "ui/main_screen/snake_time.json",
                      .animations = {{"show", "appear"},
                                     {"idle", "idle"},
                                     {"hide", "disappear"},
                                     {"orange", "running_out_of_time_orange"},
                                     {"red", "running_out_of_time_red"}},
                      .strings = {{"TITLE_TIME", time},
                                  {"TITLE_TIME_ORANGE", time},
                                  {"TITLE_TIME_RED", time},
                                  {"TITLE_TIME_BONUS", time},
                                  {"TIME_VALUE_MIN_SEC", "0:00"},
                                  {"TIME_VALUE_MIN_SEC_ORANGE", "0:00"},
                                  {"TIME_VALUE_MIN_SEC_RED", "0:00"},
                                  {"TIME_VALUE_MIN_SEC_BONUS", "0:00"}}}),
                part("pause_view", {left, top},
                     {.file = "ui/main_screen/snake_pause.json", .highlighting = {pressable("pause")}}),
            }};
}

}  // namespace

std::optional<int> directionOfSwipe(pelk::Vec2 way, double densityFactor) {
    const double least = SnakeController::SWIPE_THRESHOLD * densityFactor;
    if (std::abs(way.x) <= least || std::abs(way.y) <= least) return {};
    const bool isRight = way.x > 0, isUp = way.y < 0;
    return isRight ? (isUp ? 1 : 2) : (isUp ? 4 : 3);
}

SnakeController::SnakeController(HudController& hud)
    : _hud(hud),
      _view(UIFactory(hud.getLayer()).createUI(snakeLayout())),
      _fun(_view->getElementById<Rig>("fun_view")),
      _clock(_view->getElementById<Rig>("time_view")),
      _pause(_view->getElementById<Rig>("pause_view")) {
    _pause->onTap("pause", [this] { pause(); });
    if (host().debug) assignDeveloperKeys();
}

void SnakeController::show() {
    _hud.hide();
    _hud.hideBottomHud();
    _hud.setScreen("Snake Controller");
    _hud.getResourcesController().anchorFriendVisitingPanel(ResourcesController::Edge::bottom);
    _view->show();
    _infoDisplay.show(_hud.getLayer());
    _look = Colors::standard;
}

void SnakeController::hide() {
    snakeControllerLog.info("hiding");
    _infoDisplay.hide();
    // The clock leaves in its usual colour, whose own text is older.
    _clock->setString("TIME_VALUE_MIN_SEC", _shownTime);
    _view->hide();
    _hud.getResourcesController().anchorFriendVisitingPanel(ResourcesController::Edge::top);
    _hud.setScreen("");
    _hud.show();
    _hud.showBottomHud();
}

void SnakeController::start(std::shared_ptr<Flotilla> flotilla) {
    snakeControllerLog.info("snake controller start");
    _flotilla = std::move(flotilla);
    _swipes.clear();
    cameraController().stopAllCoroutines();
    cameraController().enableTouches(false);
    _selectorHold = getStructureSelector().hold();
    gameLoops().addFastUIObject(*this);
    setLook(Colors::standard);
    update(0);
    _lettingPopupsIn.stop();
    getPopupController().setQueueing(true);
    _keyboard = GameLoop([this](double) { pollKeys(); });
}

void SnakeController::finish() {
    if (!std::exchange(_flotilla, nullptr)) return;
    _keyboard.stop();
    zoomOut();
    cameraController().enableTouches(true);
    _selectorHold.reset();
    hide();
    gameLoops().removeFastUIObject(*this);
    // What the run has brought comes within this frame, and only the last of it shows first.
    _lettingPopupsIn = pelk::performAfterDelay(0, [] { getPopupController().setQueueing(false); });
}

/// Shows the city that has got its fun, and the place where the parade ended.
void SnakeController::zoomOut() const {
    CameraController& camera = cameraController();
    const auto& bounds = getMapController().getFunMap().getCameraBounds();
    if (!bounds) return;
    const pelk::Vec2 place = camera.getCameraPosition();
    const pelk::Vec2 nearest{std::clamp<double>(place.x, bounds->xMin, bounds->xMax),
                             std::clamp<double>(place.y, bounds->yMin, bounds->yMax)};
    const pelk::Vec2 middle{(bounds->xMin + bounds->xMax) / 2, (bounds->yMin + bounds->yMax) / 2};
    camera.seekZoom(0.3 * camera.getZoomMin() + 0.7 * camera.getZoomMax(), 1.5, (nearest + middle) * 0.5);
}

// The clock and the fun

void SnakeController::update(double) {
    if (!_flotilla) return;
    showTime();
    const double left = std::floor(_flotilla->getTime());
    const Colors look = left <= TIME_BELOW_RED      ? Colors::red
                        : left <= TIME_BELOW_ORANGE ? Colors::orange
                                                    : Colors::standard;
    if (_look != Colors::bonus && _look != look) setLook(look);

    _fun->setString("FUN_VALUE", commaValue(std::floor(_flotilla->getTotalFunSpread())));
}

void SnakeController::setLook(Colors look) {
    _look = look;
    const char* const animations[] = {"idle", "orange", "red"};
    if (look == Colors::bonus) {
        _clock->switchAnimation("time_bonus", Playing::once, [this] {
            _clock->switchAnimation("time_bonus", Playing::once, [this] { endBonus(); });
        });
    } else {
        _clock->switchAnimation(animations[static_cast<int>(look)], Playing::inLoop);
    }
    _shownTime.clear();
    showTime();
}

void SnakeController::endBonus() {
    setLook(Colors::standard);
    update(0);
}

void SnakeController::playTimeBonus() { setLook(Colors::bonus); }

void SnakeController::showTime() {
    if (!_flotilla) return;
    const std::string time = simpleTime(_flotilla->getTime(), LargestUnit::minutes);
    if (time == _shownTime) return;
    const bool isNews = !std::exchange(_shownTime, time).empty();
    if (isNews && _flotilla->getTime() <= PLAY_SOUND_TIME) audioService().playSound("time_running_out");
    static const std::string tags[] = {"TIME_VALUE_MIN_SEC", "TIME_VALUE_MIN_SEC_ORANGE",
                                       "TIME_VALUE_MIN_SEC_RED", "TIME_VALUE_MIN_SEC_BONUS"};
    _clock->setString(tags[static_cast<int>(_look)], time);
}

// Steering

bool SnakeController::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (_steering.isLocked() || !isRunning()) return false;
    if (_pause->handleTouch(touch)) return true;
    if (touch->getType() == Touch::Type::down) return _swipes.insert(touch).second;
    if (!touch->isDismissed() || _swipes.erase(touch) == 0 || touch->getType() != Touch::Type::up)
        return false;
    const pelk::Vec2 way = touch->getScreenPosition() - touch->getInitialPosition();
    const auto direction = directionOfSwipe(way, system().getDensityFactor());
    if (direction) steer(*direction);
    return direction.has_value();
}

/// The way back is closed. A swipe straight on takes a wished turn back.
void SnakeController::steer(int direction) {
    if (!_flotilla || direction == wrapDir(_flotilla->getDirection() + 2)) return;
    _flotilla->setNextDirection(direction);
}

void SnakeController::assignDeveloperKeys() {
    const auto turn = [this](int quarters) {
        return [this, quarters] { steer(wrapDir(_flotilla->getNextDirection() + quarters)); };
    };
    assignKey("a", turn(-1));
    assignKey("d", turn(1));
    assignKey("x", [this] { _flotilla->stepByHand(); });
}

void SnakeController::pollKeys() const {
    if (pelk::platform().keyboard.isOpen()) return;  // there letters are no commands
    for (const auto& [key, func] : _keys) {
        // Whoever steps by hand may have ended the run.
        if (isRunning() && pelk::platform().input.isKeyDown(key)) func();
    }
}

void SnakeController::pause() {
    if (!_flotilla) return;
    _flotilla->pause();
    const std::weak_ptr waiting = _flotilla;
    Popup::open(
        {.title = tr("SNAKE_PAUSE_TITLE", "Paused"),
         .text = tr("SNAKE_PAUSE_CONTENT", "Parade is paused. Do you want to resume the parade or stop it?"),
         .buttons = {{.title = tr("SNAKE_PAUSE_BUTTON_STOP", "Stop"),
                      .skin = Message::Style::red,
                      .onPress =
                          [waiting] {
                              if (const auto run = waiting.lock()) run->cancel();
                          }},
                     {.title = tr("SNAKE_PAUSE_BUTTON_RESUME", "Resume"),
                      .onPress =
                          [waiting] {
                              if (const auto run = waiting.lock()) run->resume();
                          }}},
         .closeButton = false,
         .makeWindow = true});
}

}  // namespace vandrel
