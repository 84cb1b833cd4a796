#pragma once

#include "vandrel/ui/base/Screen.h"

#include <memory>
#include <utility>

namespace vandrel {

class NotificationController;

/// A short note over the city. It waits for its turn, shows itself and hides itself.
class Notification : public Screen {
public:
    /// Shows the note when those before it are gone.
    void queue();
    /// The next note in the queue follows.
    void hide() override;

    /// While a note that blocks touches is shown, nothing on the screen reacts.
    void setTouchBlock(bool block) { _blocksTouches = block; }
    [[nodiscard]] bool isBlockingTouches() const { return _blocksTouches; }

    /// News must not cover what the player reads in a window.
    [[nodiscard]] virtual bool isInFront() const { return false; }

    /// Called by the controller when the note's turn has come.
    void show(std::shared_ptr<pelk::Layer> layer) override;

protected:
    /// Waits with `handler`, or with the game's own.
    explicit Notification(Description description, NotificationController* handler = nullptr)
        : Screen(std::move(description)), _handler(handler) {}

private:
    [[nodiscard]] NotificationController& handler() const;

    NotificationController* _handler;
    bool _blocksTouches = false;
};

}  // namespace vandrel
