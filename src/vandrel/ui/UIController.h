#pragma once

#include "quarlo/system/RenderService.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/ui/NotificationController.h"
#include "vandrel/ui/ScreenHost.h"
#include "vandrel/ui/WindowController.h"

#include <memory>

namespace vandrel {

/// Everything that stands in front of the city, from the tutorial down to the HUD. Sees every touch first.
class UIController : public quarlo::TouchReceiver {
public:
    static constexpr const char* kClassName = "vandrel.ui.UIController";
    struct EVENTS {
        /// A finger went down; tasks count these.
        static constexpr const char* Touch = "touch";
    };

    UIController();
    ~UIController() override;

    /// Until then there is nothing below the windows. The host has to live as long as this.
    void setHost(ScreenHost& host) { _host = &host; }

    [[nodiscard]] WindowController& getTutorialController() { return _tutorialController; }
    [[nodiscard]] NotificationController& getNotificationController() { return _notificationController; }
    /// Messages, questions and rewards, above the windows.
    [[nodiscard]] WindowController& getPopupController() { return _popupController; }
    [[nodiscard]] WindowController& getWindowController() { return _windowController; }

    /// For the buttons over the city.
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getHudLayer() const { return _hudLayer; }
    /// For the render service, together with those of the city.
    [[nodiscard]] quarlo::LayerList getLayers() const;

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;
    /// Tells the statistics what the player sees: the foremost popup, else window, else the HUD. To be called
    /// when the HUD changes; the stacks do it by themselves.
    void reportScreen();

private:
    ScreenHost* _host = nullptr;
    std::shared_ptr<pelk::BlurLayer> _blur;
    std::shared_ptr<pelk::Layer> _hudLayer;
    WindowController _tutorialController;
    NotificationController _notificationController;
    WindowController _popupController;
    WindowController _windowController;
};

/// The one that exists.
[[nodiscard]] UIController& uiController();

}  // namespace vandrel
