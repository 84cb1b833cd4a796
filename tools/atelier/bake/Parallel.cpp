#include "atelier/bake/Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

namespace atelier {
namespace {

// Cores that no thread of ours uses; shared by all loops, so that nested ones don't crowd the machine.
std::atomic<int>& idleCores() {
    static std::atomic<int> idle{static_cast<int>(std::max(1u, std::thread::hardware_concurrency())) - 1};
    return idle;
}

bool takeCore() {
    if (--idleCores() >= 0) return true;
    ++idleCores();
    return false;
}

class Loop {
public:
    Loop(size_t count, const std::function<void(size_t)>& work) : _count(count), _work(work) {}

    void run() {
        work();
        // Helpers may still start others until they run dry, so the list is emptied rather than walked.
        while (auto helper = nextHelper()) helper->join();
        if (_failure) std::rethrow_exception(_failure);
    }

private:
    void work() {
        for (size_t i = _next++; i < _count; i = _next++) {
            if (_next < _count && takeCore()) addHelper();
            try {
                _work(i);
            } catch (...) {
                const std::lock_guard lock(_mutex);
                if (!_failure) _failure = std::current_exception();
                _next = _count;
            }
        }
    }

    void addHelper() {
        const std::lock_guard lock(_mutex);
        _helpers.emplace_back([this] {
            work();
            ++idleCores();
        });
    }

    std::optional<std::thread> nextHelper() {
        const std::lock_guard lock(_mutex);
        if (_helpers.empty()) return std::nullopt;
        std::thread helper = std::move(_helpers.back());
        _helpers.pop_back();
        return helper;
    }

    size_t _count;
    const std::function<void(size_t)>& _work;
    std::atomic<size_t> _next = 0;
    std::mutex _mutex;
    std::vector<std::thread> _helpers;
    std::exception_ptr _failure;
};

}  // namespace

void inParallel(size_t count, const std::function<void(size_t)>& work) { Loop(count, work).run(); }

}  // namespace atelier
