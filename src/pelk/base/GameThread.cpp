#include "pelk/base/GameThread.h"

#include "pelk/base/guard.h"

namespace pelk {

void GameThread::post(std::function<void()> job) {
    const std::lock_guard lock(_mutex);
    _jobs.push_back(std::move(job));
}

void GameThread::run() {
    std::vector<std::function<void()>> jobs;
    {
        const std::lock_guard lock(_mutex);
        jobs.swap(_jobs);
    }
    for (const auto& job : jobs) guarded(job);
}

}  // namespace pelk
