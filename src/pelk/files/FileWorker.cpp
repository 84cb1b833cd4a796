#include "pelk/files/FileWorker.h"

#include "pelk/base/GameThread.h"
#include "pelk/base/guard.h"
#include "pelk/files/files.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace pelk {

struct FileWorker::State {
    struct Job {
        std::function<bool()> work;
        std::function<void(bool)> done;
    };

    explicit State(GameThread& thread) : gameThread(thread), worker([this] { run(); }) {}

    void run() {
        std::unique_lock lock(mutex);
        while (true) {
            changed.wait(lock, [this] { return ending || !jobs.empty(); });
            if (jobs.empty()) return;
            Job job = std::move(jobs.front());
            jobs.pop_front();
            working = true;
            lock.unlock();
            const bool ok = perform(job.work);
            if (job.done) gameThread.post([done = std::move(job.done), ok] { done(ok); });
            lock.lock();
            working = false;
            changed.notify_all();
        }
    }

    /// What the work throws is reported on the game thread.
    bool perform(const std::function<bool()>& work) {
        try {
            return work();
        } catch (...) {
            gameThread.post([error = std::current_exception()] { reportError(error); });
            return false;
        }
    }

    GameThread& gameThread;
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<Job> jobs;
    bool working = false;
    bool ending = false;
    std::thread worker;  // last: it uses what stands above
};

FileWorker::FileWorker(GameThread& gameThread) : _state(std::make_unique<State>(gameThread)) {}

FileWorker::~FileWorker() {
    {
        const std::lock_guard lock(_state->mutex);
        _state->ending = true;
    }
    _state->changed.notify_all();
    _state->worker.join();
}

void FileWorker::run(std::function<bool()> work, std::function<void(bool)> done) {
    {
        const std::lock_guard lock(_state->mutex);
        _state->jobs.push_back({std::move(work), std::move(done)});
    }
    _state->changed.notify_all();
}

void FileWorker::write(std::string path, std::string content, std::function<void(bool)> done) {
    run([path = std::move(path), content = std::move(content)] { return files::write(path, content); },
        std::move(done));
}

void FileWorker::finish() {
    std::unique_lock lock(_state->mutex);
    _state->changed.wait(lock, [this] { return _state->jobs.empty() && !_state->working; });
}

}  // namespace pelk
