#include "vandrel/ui/notifications/SpinnerNotification.h"

#include "pelk/Platform.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/WindowController.h"

namespace vandrel {

using namespace quarlo;
using enum Anchor;

SpinnerNotification::~SpinnerNotification() { _timer.stop(); }

void SpinnerNotification::show(const std::shared_ptr<pelk::Layer>& layer) {
    if (!_view) {
        UIDescription description{.position = {center, center},
                                  .size = renderService().getWindowSize(),
                                  .depth = 10000,
                                  .children = {{.id = "popup",
                                                .position = {center, center},
                                                .method = "ui",
                                                .rig = rig({.file = "ui/general/spinner/spinner.json",
                                                            .animations = {{"idle", "spin"}}})}}};
        if (_tint) description.children.push_back(screenTint());
        _view = UIFactory().createUI(description);
    }
    _view->show(layer);
    _timer = pelk::after(_autoHide, [this] {
        const auto keptAlive = shared_from_this();
        hide();
        if (onAutoClose) onAutoClose();
    });
}

void SpinnerNotification::hide() {
    const auto keptAlive = shared_from_this();
    _timer.stop();
    if (_view) _view->hide();
    Notification::hide();
}

}  // namespace vandrel
