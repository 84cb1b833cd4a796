#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/ui/TouchGuard.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/notifications/NotificationController.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace vandrel {

class BookScreen;
class ParadeController;

/// Everything that stands in front of the city, from the tutorial down to the HUD. Sees every touch first.
class UIController : public quarlo::TouchReceiver, public quarlo::EventHandler {
public:
    UIController();
    ~UIController() override;

    /// Puts the buttons round the city. They need a game.
    void showHud();
    [[nodiscard]] HudController& getHudController() { return _hud.value(); }
    [[nodiscard]] ParadeController& getParadeController() { return *_parade; }
    [[nodiscard]] BookScreen& getBookScreen() { return *_book; }
    [[nodiscard]] WindowController& getTutorialController() { return _tutorialController; }
    [[nodiscard]] NotificationController& getNotificationController() { return _notificationController; }
    /// Messages, questions and rewards, above the windows.
    [[nodiscard]] WindowController& getPopupController() { return _popupController; }
    [[nodiscard]] WindowController& getWindowController() { return _windowController; }
    /// Nothing covers the town, and its structures answer: the player is neither shopping nor placing.
    [[nodiscard]] bool isTownOpen();

    /// For the render service, together with those of the city.
    [[nodiscard]] quarlo::LayerList getLayers() const;

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;
    /// When the player leaves the city, its windows close. Popups that came behind the loading picture show
    /// once it has gone.
    void handleEvent(const quarlo::Event& event) override;

    /// For the statistics: what the player sees now, the foremost popup, else window, else the HUD.
    ScreenStack::Listener onScreen;

private:
    [[nodiscard]] int screenOnTop();
    [[nodiscard]] ScreenStack::Listener tellScreen();

    std::shared_ptr<pelk::BlurLayer> _blur;
    std::shared_ptr<pelk::Layer> _hudLayer;
    WindowController _tutorialController;
    NotificationController _notificationController;
    WindowController _popupController;
    WindowController _windowController;
    std::optional<HudController> _hud;
    std::unique_ptr<ParadeController> _parade;
    std::shared_ptr<BookScreen> _book;
    TouchGuard _touchGuard;
};

/// The game's only one; it must exist.
[[nodiscard]] UIController& uiController();

}  // namespace vandrel
