#pragma once

#include <optional>

namespace quarlo {

/// The time between two frames, by which all loops of the game run.
class Steps {
public:
    static constexpr const char* kClassName = "quarlo.system.Steps";

    /// 0 before the first frame.
    [[nodiscard]] double getDelta() const;
    /// A frame that took longer counts as one of 60 a second.
    void setLimitingTime(std::optional<double> seconds) { _limitingTime = seconds; }

private:
    std::optional<double> _limitingTime;
};

[[nodiscard]] Steps& steps();

}  // namespace quarlo
