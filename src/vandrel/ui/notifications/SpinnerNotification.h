#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "vandrel/ui/notifications/Notification.h"

#include <functional>
#include <memory>
#include <utility>

namespace vandrel {

/// Turns in the middle of the screen while the game waits for an answer, for `autoHide` seconds at most.
class SpinnerNotification : public Notification {
public:
    static constexpr double AUTO_HIDE = 5;

    explicit SpinnerNotification(double autoHide = AUTO_HIDE, NotificationController* handler = nullptr);

    /// Darkens the screen behind the spinner. Call it before the spinner shows.
    void enableTint(bool tint);
    /// The spinner hides by itself as soon as this returns false.
    void turnWhile(std::function<bool()> isBusy) { _isBusy = std::move(isBusy); }
    /// Called when the time is over before somebody has hidden the spinner.
    void setAutoCloseCallback(std::function<void(SpinnerNotification&)> callback) {
        _onAutoClose = std::move(callback);
    }

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    /// The window that waits shows it.
    [[nodiscard]] bool isInFront() const override { return true; }

private:
    double _autoHide;
    std::function<void(SpinnerNotification&)> _onAutoClose;
    pelk::Timer _timer;
    std::function<bool()> _isBusy;
    quarlo::GameLoop _watch;
};

}  // namespace vandrel
