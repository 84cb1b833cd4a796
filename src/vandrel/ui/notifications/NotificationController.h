#pragma once

#include "quarlo/system/RenderService.h"
#include "quarlo/touches/Touch.h"

#include <deque>
#include <memory>

namespace vandrel {

class Notification;

/// Shows short notes one after the other, without taking the screen from anything else.
class NotificationController {
public:
    NotificationController();

    /// Shows the note at once, or when those before it are gone.
    void queue(std::shared_ptr<Notification> notification);
    /// Removes a note, shown or waiting. The next one follows.
    void pop(const Notification& notification);
    /// Those on which the notes show: below the windows, and in front of them.
    [[nodiscard]] quarlo::LayerList getLayers() const { return {_layer, _frontLayer}; }

    /// true while the shown note blocks touches.
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) const;

private:
    void showNext();

    std::shared_ptr<pelk::Layer> _layer, _frontLayer;
    std::deque<std::shared_ptr<Notification>> _waiting;
    std::shared_ptr<Notification> _current;
};
[[nodiscard]] NotificationController& getNotificationController();

}  // namespace vandrel
