#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace pelk {

/// Where workers leave what the game thread is to do between two frames.
class GameThread {
public:
    /// Leaves a job for the game thread; from any thread.
    void post(std::function<void()> job);
    /// Does the jobs that were left, once a frame.
    void run();

private:
    std::mutex _mutex;
    std::vector<std::function<void()>> _jobs;
};

/// The platform's own.
[[nodiscard]] GameThread& gameThread();

}  // namespace pelk
