#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace pelk {

/// Where workers leave what the game thread is to do between two frames.
class GameThread {
public:
    /// From any thread.
    void post(std::function<void()> job);
    /// Once a frame.
    void run();

private:
    std::mutex _mutex;
    std::vector<std::function<void()>> _jobs;
};

/// The platform's own.
[[nodiscard]] GameThread& gameThread();

}  // namespace pelk
