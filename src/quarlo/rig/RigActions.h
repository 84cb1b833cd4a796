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

    /// Other slots, and another feel. What the settings leave open stays as it was.
    void updateConfig(RigActionSettings settings);

    void update(double seconds);
    void onTouchEnter(const std::shared_ptr<Touch>& touch);
    void onTouchMove(const std::shared_ptr<Touch>& /*touch*/) {}
    void onTouchCancel(const std::shared_ptr<Touch>& touch) { onTouchRelease(touch); }
    /// Lifted anywhere.
    void onTouchRelease(const std::shared_ptr<Touch>& touch);

private:
    void moveTo(double pressed, pelk::Easing easing, const std::vector<std::string>& animations);
    void apply(double pressed);

    RigObject& _skeleton;
    RigActionSettings _settings;
    std::vector<std::size_t> _fading, _growing, _shrinking;  // slots
    double _expandValue = 0.2, _shrinkValue = 0.2, _time = 0.2;
    double _pressed = 0;  // from 0 at rest to 1
    double _begin = 0, _change = 0, _elapsed = 0;
    pelk::Easing _easing = nullptr;  // while it moves
    bool _selected = false;
};

}  // namespace quarlo
