#include "pelk/files/FileWorker.h"

#include "pelk/base/GameThread.h"
#include "pelk/base/contains.h"
#include "pelk/base/guard.h"
#include "pelk/files/files.h"

#include <algorithm>
#include <condition_variable>
#include <list>
#include <mutex>
#include <thread>
#include <vector>

namespace pelk {

struct FileWorker::State {
    struct Job {
        std::function<bool()> work;
        std::function<void(bool)> done;
        std::string path;
        bool isBegun = false;
    };

    State(GameThread& thread, int threads) : gameThread(thread) {
        for (int i = 0; i < threads; ++i) workers.emplace_back([this] { run(); });
    }

    [[nodiscard]] std::list<Job>::iterator findNext() {
        return std::ranges::find(jobs, false, &Job::isBegun);
    }

    void run() {
        std::unique_lock lock(mutex);
        while (true) {
            changed.wait(lock, [this] { return ending || findNext() != jobs.end(); });
            const auto job = findNext();
            if (job == jobs.end()) return;
            job->isBegun = true;
            lock.unlock();
            const bool ok = perform(job->work);
            if (job->done) gameThread.post([done = std::move(job->done), ok] { done(ok); });
            lock.lock();
            jobs.erase(job);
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
    std::list<Job> jobs;
    bool ending = false;
    std::vector<std::thread> workers;
};

FileWorker::FileWorker(GameThread& gameThread, int threads)
    : _state(std::make_unique<State>(gameThread, threads)) {}

FileWorker::~FileWorker() {
    {
        const std::lock_guard lock(_state->mutex);
        _state->ending = true;
    }
    _state->changed.notify_all();
    for (std::thread& worker : _state->workers) worker.join();
}

void FileWorker::run(std::function<bool()> work, std::function<void(bool)> done, std::string path) {
    {
        const std::lock_guard lock(_state->mutex);
        _state->jobs.push_back({std::move(work), std::move(done), std::move(path)});
    }
    _state->changed.notify_all();
}

void FileWorker::write(std::string path, std::string content, std::function<void(bool)> done) {
    run([path, content = std::move(content)] { return files::write(path, content); }, std::move(done), path);
}

void FileWorker::finish() {
    std::unique_lock lock(_state->mutex);
    _state->changed.wait(lock, [this] { return _state->jobs.empty(); });
}

void FileWorker::finishWriting(const std::string& path) {
    std::unique_lock lock(_state->mutex);
    _state->changed.wait(lock, [&] { return !contains(_state->jobs, path, &State::Job::path); });
}

}  // namespace pelk
