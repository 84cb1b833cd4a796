#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/base/GameLoop.h"
#include "vandrel/ui/notifications/Notification.h"

#include <functional>
#include <memory>
#include <utility>

namespace vandrel {

/// Turns in the middle of the screen while the game waits for somebody's answer, but never for ever.
class SpinnerNotification : public Notification {
public:
    static constexpr double AUTO_HIDE = 5;

    explicit SpinnerNotification(double autoHide = AUTO_HIDE);
    ~SpinnerNotification() override;

    /// Darkens the screen meanwhile; to be chosen before it shows.
    void enableTint(bool tint);
    /// It hides by itself as soon as the work is over.
    void turnWhile(std::function<bool()> isBusy) { _isBusy = std::move(isBusy); }
    /// Called when nobody has hidden it in time.
    std::function<void()> onAutoClose;

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;

private:
    double _autoHide;
    pelk::TimerHandle _timer;
    std::function<bool()> _isBusy;
    quarlo::GameLoop _watch;
};

}  // namespace vandrel
