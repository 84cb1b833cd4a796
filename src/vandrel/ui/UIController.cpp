#include "vandrel/ui/UIController.h"

#include "pelk/Platform.h"
#include "quarlo/device/Host.h"
#include "quarlo/map/camera/CameraController.h"
#include "vandrel/game/TownDoor.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/ui/base/UIBlurShader.h"
#include "vandrel/ui/editors/BookMissionTestPopup.h"
#include "vandrel/ui/hud/book/BookScreen.h"
#include "vandrel/ui/hud/parade/ParadeController.h"
#include "vandrel/ui/hud/pause/PauseController.h"
#include "vandrel/ui/hud/quests/QuestController.h"
#include "vandrel/ui/popups/hiring.h"

#include <algorithm>
#include <cassert>
#include <iterator>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

UIController* current = nullptr;

}  // namespace

UIController& uiController() {
    assert(current && "screens need a UIController");
    return *current;
}

WindowController& getTutorialController() { return uiController().getTutorialController(); }
WindowController& getPopupController() { return uiController().getPopupController(); }
WindowController& getWindowController() { return uiController().getWindowController(); }
NotificationController& getNotificationController() { return uiController().getNotificationController(); }
HudController& getHudController() { return uiController().getHudController(); }
ParadeController& getParadeController() { return uiController().getParadeController(); }
BookScreen& bookScreen() { return uiController().getBookScreen(); }

UIController::UIController()
    : _blur(UIBlurShader::createLayer("HUD")),
      _hudLayer(quarlo::renderService().createLayer("HUD")),
      _tutorialController(_blur, {.layerName = "DIALOG", .tint = false, .passTouches = true}),
      _popupController(_blur, {.layerName = "DIALOG", .answersDuringLoading = true}, tellScreen()),
      _windowController(_blur, {.layerName = "WINDOW"}, tellScreen()) {
    assert(!current && "one UIController at a time");
    current = this;
    _windowController.setParent(_popupController);
    handleDuringLoading = true;
    _hudLayer->blur = _blur;
    quarlo::events().addEventHandler(*this,
                                     {LeavingCity::name, quarlo::RenderService::EVENTS::FinishLoading});
}

UIController::~UIController() {
    quarlo::touchInputService().removeTouchReceiver(*this);
    if (_hud) townDoor().view = {};
    current = nullptr;
}

void UIController::showHud() {
    _hud.emplace(_hudLayer, tellScreen());
    _hud->setParent(_windowController);
    _hud->neighbours.openQuests = [] { Screen::open<QuestController>(); };
    _hud->neighbours.openSettings = [] { Screen::open<PauseController>(); };
    _hud->neighbours.hireBuilder = [] {
        if (quarlo::host().debug) return void(Screen::open<BookMissionTestPopup>());
        openHiring();
    };
    _parade = std::make_unique<ParadeController>(*_hud);
    _book = std::make_shared<BookScreen>(*_hud, *_parade);
    townDoor().view = {.isOpen = [this] { return isTownOpen(); },
                       .isSomebodySpeaking = [this] { return _tutorialController.getShown() != nullptr; }};
}

quarlo::LayerList UIController::getLayers() const {
    quarlo::LayerList layers = {_hudLayer};
    for (const quarlo::LayerList& more :
         {_windowController.getLayers(), _popupController.getLayers(), _notificationController.getLayers(),
          _tutorialController.getLayers()}) {
        layers.insert(layers.end(), more.begin(), more.end());
    }
    return layers;
}

/// What was held back during a parade counts, too: it shows a frame after the end.
bool UIController::isTownOpen() {
    return !quarlo::renderService().isLoading() && _popupController.isEmpty() &&
           _windowController.isEmpty() && _hud && _hud->letsSelect();
}

int UIController::screenOnTop() {
    if (const quarlo::Window* popup = _popupController.getShown()) return popup->number;
    if (const quarlo::Window* window = _windowController.getShown()) return window->number;
    return _hud ? _hud->getTopBottomHud().number : 0;
}

bool UIController::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    if (touch->isCamera() || quarlo::cameraController().getMaxTouchCount() > 1) return false;
    if (!_touchGuard.counts(*touch, screenOnTop(), pelk::platform().clock.deviceTime())) return true;
    if (touch->getType() == quarlo::Touch::Type::down) quarlo::events().fire(GameEvents::TOUCH_EVENT);
    // Some messages need an answer before the game can go on loading.
    if (quarlo::touchInputService().isDisabledForLoading()) return _popupController.handleTouch(touch);
    return _tutorialController.handleTouch(touch) || _notificationController.handleTouch(touch) ||
           _popupController.handleTouch(touch) || _windowController.handleTouch(touch) ||
           (_hud && _hud->handleTouch(touch));
}

void UIController::handleEvent(const quarlo::Event& event) {
    if (event == quarlo::RenderService::EVENTS::FinishLoading) return _popupController.finishLoading();
    std::vector<std::shared_ptr<quarlo::Window>> closed;
    for (WindowController* stack : {&_popupController, &_windowController}) {
        std::ranges::move(stack->clear(), std::back_inserter(closed));
    }
    // Some hear the event after this, and have something to finish.
    pelk::performAfterDelay(0, [closed = std::move(closed)] {});
}

ScreenStack::Listener UIController::tellScreen() {
    return [this](const std::string& screen) {
        if (onScreen) onScreen(screen);
    };
}

}  // namespace vandrel
