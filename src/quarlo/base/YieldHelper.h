#pragma once

#include "pelk/time/Task.h"

#include <chrono>

namespace quarlo {

enum class Slicing { off, on };

/// Spreads a long computation over frames in slices, which all computations share:
///
///     yieldHelper().start(slicing);
///     for (Node& node : nodes) {
///         co_await yieldHelper().yield(slicing);
///         place(node);
///     }
///
/// With `off` it runs in one go.
class YieldHelper {
public:
    /// Of a frame's 16 ms: the picture needs the rest.
    static constexpr std::chrono::milliseconds DEFAULT_TIME{10};
    /// How long the steps of one frame may take together. With 0 every step gets a frame of its own.
    std::chrono::milliseconds slice = DEFAULT_TIME;

    void start(Slicing slicing);

    struct Pause {
        YieldHelper* helper;

        [[nodiscard]] bool await_ready() const { return !helper; }
        void await_suspend(pelk::Task::Handle waiting) const { pelk::nextFrame().await_suspend(waiting); }
        void await_resume() const {
            if (helper) helper->start(Slicing::on);
        }
    };
    /// Waits for the next frame when the slice is used up.
    [[nodiscard]] Pause yield(Slicing slicing);

private:
    // The frame's clock stands still while the computation runs.
    std::chrono::steady_clock::time_point _sliceStart;
};

[[nodiscard]] YieldHelper& yieldHelper();

}  // namespace quarlo
