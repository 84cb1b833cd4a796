#pragma once

#include "vandrel/ui/Screen.h"

#include <memory>

namespace vandrel {

/// A screen that rises from behind the strip of friends, in place of the one that stands there.
class StripScreen : public Screen {
public:
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// The strip stays.
    void hide() override;

protected:
    using Screen::Screen;
};

}  // namespace vandrel
