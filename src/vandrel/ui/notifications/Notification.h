#pragma once

#include "pelk/scene/Layer.h"

#include <memory>

namespace vandrel {

/// A short note over the city. It waits for its turn, shows itself and hides itself.
class Notification : public std::enable_shared_from_this<Notification> {
public:
    static constexpr const char* kClassName = "vandrel.ui.notifications.Notification";

    virtual ~Notification() = default;

    /// Shows it as soon as no other one shows.
    void queue();
    virtual void show(const std::shared_ptr<pelk::Layer>& layer) = 0;
    /// Makes room for the next one.
    virtual void hide();

    /// Whether nothing can be touched meanwhile.
    void setTouchBlock(bool block) { _blocksTouches = block; }
    [[nodiscard]] bool isBlockingTouches() const { return _blocksTouches; }

private:
    bool _blocksTouches = false;
};

}  // namespace vandrel
