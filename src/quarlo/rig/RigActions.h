#pragma once

#include "quarlo/rig/RigActionSettings.h"
#include "quarlo/touches/Touch.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

class RigObject;

/// Gives a slot the feel of a button: it eases into its pressed look, and back.
class RigActions {
public:
    static constexpr const char* kClassName = "quarlo.rig.RigActions";

    /// The skeleton must live longer.
    RigActions(RigObject& skeleton, RigActionSettings settings);

    void update(double seconds);
    void onTouchEnter(const std::shared_ptr<Touch>& touch);
    /// Lifted anywhere, or taken away.
    void onTouchEnd();

private:
    void moveTo(double pressed, pelk::Easing easing, const std::vector<std::string>& animations);
    void apply();

    RigObject& _skeleton;
    RigActionSettings _settings;
    std::vector<std::size_t> _fading, _growing, _shrinking;  // slots
    double _pressed = 0;                                     // from 0 at rest to 1
    double _begin = 0, _change = 0, _elapsed = 0;
    pelk::Easing _easing = nullptr;  // while it moves
    bool _selected = false;
};

}  // namespace quarlo
