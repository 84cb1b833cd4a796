#include "vandrel/ui/notifications/SpinnerNotification.h"

#include "vandrel/ui/base/WindowController.h"

#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

SpinnerNotification::SpinnerNotification(double autoHide, NotificationController* handler)
    : Notification({.name = "Spinner",
                    .openSound = "",
                    .closeSound = "",
                    .children = {{.id = "popup",
                                  .position = {center, center},
                                  .depth = 10000,
                                  .method = "ui",
                                  .rig = rig({.file = "ui/general/spinner/spinner.json",
                                              .animations = {{"idle", "spin"}}})},
                                 screenTint()}},
                   handler),
      _autoHide(autoHide) {
    enableTint(false);
}

void SpinnerNotification::enableTint(bool tint) { view().getElementById("tint")->setVisible(tint); }

void SpinnerNotification::show(std::shared_ptr<pelk::Layer> layer) {
    Notification::show(std::move(layer));
    _timer = pelk::performAfterDelay(_autoHide, [this] {
        const auto keptAlive = shared_from_this();
        hide();
        if (const auto tell = _onAutoClose) tell(*this);
    });
    if (!_isBusy) return;
    _watch = GameLoop([this](double) {
        const auto keptAlive = shared_from_this();
        if (!_isBusy()) hide();
    });
}

void SpinnerNotification::hide() {
    _timer.stop();
    _watch.stop();
    Notification::hide();
}

}  // namespace vandrel
