#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/rig/RigSettings.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

class Skeleton;

/// Lets the buttons of a skeleton glow, grow and sound under a finger.
class TapFeedback {
public:
    /// The skeleton must live longer.
    TapFeedback(Skeleton& skeleton, std::shared_ptr<const RigSettings> rig);

    [[nodiscard]] bool isTappable(const std::string& slotName) const {
        return findGroup(slotName).has_value();
    }
    void press(const std::string& slotName);
    void release(const std::string& slotName);
    /// The finger wants something else.
    void releaseAll();

private:
    /// The last group that names the slot counts.
    [[nodiscard]] std::optional<std::size_t> findGroup(const std::string& slotName) const;
    void letGo(std::size_t group);

    Skeleton& _skeleton;
    std::shared_ptr<const RigSettings> _rig;
    /// Runs while a group is pressed: a finger that rests on a button doesn't keep it lit for ever.
    std::vector<pelk::Timer> _pressed;
};

}  // namespace quarlo
