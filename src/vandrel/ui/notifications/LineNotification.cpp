#include "vandrel/ui/notifications/LineNotification.h"

#include "pelk/time/Timer.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/notifications/NotificationController.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double shortestStay = 2;

UIDescription layout(const LocalizedString& text) {
    // In a friend's city his name stands at the lower edge, and the line above it.
    return {.id = "line",
            .position = {center, bottom},
            .offset = {0, isGuesting() ? 150.0 : 0.0},
            .method = "ui",
            .rig = rig({.file = "ui/main_screen/snake_message.json",
                        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "disappear"}},
                        .strings = {{"MESSAGE", text}}})};
}

}  // namespace

LineNotification::LineNotification(const SlotPicture& icon, const LocalizedString& text, double seconds)
    : Notification({.name = "Line", .openSound = "", .closeSound = "", .children = {layout(text)}}),
      _seconds(seconds) {
    panel().setAttachment("item_icon", "item_icon", icon);
}

void LineNotification::show(std::shared_ptr<pelk::Layer> layer) {
    Notification::show(std::move(layer));
    panel().switchAnimation("show", Playing::once, {}, "idle");
    leaveAfter(std::min(shortestStay, _seconds));
}

void LineNotification::leaveAfter(double seconds) {
    _shown += seconds;
    pelk::after(seconds, [this, waiting = weak_from_this()] {
        const auto keptAlive = waiting.lock();
        if (!keptAlive || !isShowing()) return;
        if (_shown < _seconds && !notificationController().isAwaited()) return leaveAfter(_seconds - _shown);
        panel().switchAnimation("hide", Playing::once, [this] { hide(); });
    });
}

void LineNotification::drop() {
    if (isShowing()) return hide();
    notificationController().pop(*this);
}

}  // namespace vandrel
