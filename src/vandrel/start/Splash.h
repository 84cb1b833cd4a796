#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <vector>

namespace vandrel {

/// The game's name, letter by letter, before anything is loaded. It shows from its making to its end.
class Splash {
public:
    Splash();
    ~Splash();

    /// Whether its animation has played.
    [[nodiscard]] bool isOver() const { return _isOver; }

private:
    std::shared_ptr<quarlo::UIElement> _view;
    std::vector<pelk::Timer> _whooshes;
    bool _isOver = false;
};

}  // namespace vandrel
