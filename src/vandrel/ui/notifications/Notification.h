#pragma once

#include "vandrel/ui/base/Screen.h"

#include <memory>

namespace vandrel {

/// A short note over the city. It waits for its turn, shows itself and hides itself.
class Notification : public Screen {
public:
    /// Shows it as soon as no other one shows.
    void queue();
    /// Makes room for the next one.
    void hide() override;

    /// Whether nothing can be touched meanwhile.
    void setTouchBlock(bool block) { _blocksTouches = block; }
    [[nodiscard]] bool isBlockingTouches() const { return _blocksTouches; }

    /// For the controller, when its turn has come.
    void show(std::shared_ptr<pelk::Layer> layer) override;

protected:
    using Screen::Screen;

private:
    bool _blocksTouches = false;
};

}  // namespace vandrel
