#include "pelk/net/Http.h"

#include "pelk/base/GameThread.h"
#include "pelk/base/Log.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace pelk {
namespace {

constexpr std::size_t workerCount = 3;

struct Transfer {
    const HttpRequest& request;
    const std::atomic<bool>* cancelled;
    std::string body;
};

std::size_t receive(char* data, std::size_t size, std::size_t count, void* user) {
    auto& transfer = *static_cast<Transfer*>(user);
    if (transfer.body.size() + size * count > transfer.request.sizeLimit) return 0;
    transfer.body.append(data, size * count);
    return size * count;
}

int watch(void* user, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    const auto& transfer = *static_cast<Transfer*>(user);
    return transfer.cancelled && *transfer.cancelled ? 1 : 0;
}

void initCurlOnce() {
    static std::once_flag once;
    std::call_once(once, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
}

HttpResponse perform(const HttpRequest& request, const std::atomic<bool>* cancelled) {
    initCurlOnce();
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle(curl_easy_init(), &curl_easy_cleanup);
    if (!handle) return {};

    Transfer transfer{request, cancelled, {}};
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeLimit * 1000));
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, watch);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &transfer);
    if (!request.userAgent.empty()) curl_easy_setopt(curl, CURLOPT_USERAGENT, request.userAgent.c_str());
    if (request.post) {
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
    }

    const CURLcode code = curl_easy_perform(curl);
    if (code != CURLE_OK) {
        // The address may carry a player's token, so only the reason is told.
        logLine(Severity::warning, "pelk.Http", curl_easy_strerror(code));
        return {};
    }
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    return {.status = static_cast<int>(status), .body = std::move(transfer.body)};
}

}  // namespace

struct Http::State {
    struct Job {
        HttpRequest request;
        std::function<void(const HttpResponse&)> done;
    };

    explicit State(GameThread& thread) : gameThread(thread) {}

    void run() {
        while (true) {
            std::unique_lock lock(mutex);
            changed.wait(lock, [this] { return ending || !jobs.empty(); });
            if (ending) return;
            Job job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();

            HttpResponse response = perform(job.request, &ending);
            gameThread.post([done = std::move(job.done), response = std::move(response)] {
                if (done) done(response);
            });
        }
    }

    GameThread& gameThread;
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<Job> jobs;
    std::atomic<bool> ending = false;
    std::vector<std::thread> workers;
};

Http::Http(GameThread& gameThread) : _state(std::make_unique<State>(gameThread)) {}

Http::~Http() {
    {
        const std::lock_guard lock(_state->mutex);
        _state->ending = true;
    }
    _state->changed.notify_all();
    for (std::thread& worker : _state->workers) worker.join();
}

void Http::send(HttpRequest request, std::function<void(const HttpResponse&)> done) {
    {
        const std::lock_guard lock(_state->mutex);
        _state->jobs.push_back({std::move(request), std::move(done)});
    }
    // A game that never asks the network starts no workers.
    if (_state->workers.size() < workerCount) {
        _state->workers.emplace_back([state = _state.get()] { state->run(); });
    }
    _state->changed.notify_one();
}

HttpResponse Http::sendAndWait(const HttpRequest& request) { return perform(request, nullptr); }

}  // namespace pelk
