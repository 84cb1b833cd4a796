#include "pelk/net/Http.h"

#include "pelk/base/GameThread.h"
#include "pelk/base/Log.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>
#include <vector>

namespace pelk {
namespace {

constexpr long connectionsPerServer = 6;

using Handle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;

/// One request and its answer. It stays where it is while curl works on it.
struct Transfer {
    HttpRequest request;
    std::function<void(const HttpResponse&)> done;
    std::string body;
    bool isTooLarge = false;
    Handle curl{nullptr, &curl_easy_cleanup};
};

std::size_t receive(char* data, std::size_t size, std::size_t count, void* user) {
    auto& transfer = *static_cast<Transfer*>(user);
    transfer.isTooLarge = transfer.body.size() + size * count > transfer.request.sizeLimit;
    if (transfer.isTooLarge) return 0;
    transfer.body.append(data, size * count);
    return size * count;
}

void initCurlOnce() {
    static std::once_flag once;
    std::call_once(once, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
}

/// Such as the game server that ./play opens. A proxy would look for it on its own machine.
bool isOnThisMachine(const std::string& url) {
    return url.starts_with("http://127.0.0.1:") || url.starts_with("http://localhost:");
}

void prepare(Transfer& transfer) {
    initCurlOnce();
    transfer.curl.reset(curl_easy_init());
    CURL* curl = transfer.curl.get();
    const HttpRequest& request = transfer.request;
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    if (isOnThisMachine(request.url)) curl_easy_setopt(curl, CURLOPT_PROXY, "");
    // Nobody waits for a name that can't be resolved.
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeLimit * 1000));
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(curl, CURLOPT_PRIVATE, &transfer);
    if (!request.userAgent.empty()) curl_easy_setopt(curl, CURLOPT_USERAGENT, request.userAgent.c_str());
    if (request.post) {
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
    }
}

HttpResponse answerOf(Transfer& transfer, CURLcode code) {
    if (code != CURLE_OK) {
        // The address may carry a player's token, so only the reason is told.
        logLine(Severity::warning, "pelk.Http",
                transfer.isTooLarge ? "The answer is too large" : curl_easy_strerror(code));
        return {};
    }
    long status = 0;
    curl_easy_getinfo(transfer.curl.get(), CURLINFO_RESPONSE_CODE, &status);
    return {.status = static_cast<int>(status), .body = std::move(transfer.body)};
}

}  // namespace

struct Http::State {
    explicit State(GameThread& thread) : gameThread(thread) {}

    /// A game that never asks the network starts no worker.
    void startOnce() {
        if (worker.joinable()) return;
        initCurlOnce();
        multi.reset(curl_multi_init());
        curl_multi_setopt(multi.get(), CURLMOPT_MAX_HOST_CONNECTIONS, connectionsPerServer);
#if LIBCURL_VERSION_NUM >= 0x081400
        curl_multi_setopt(multi.get(), CURLMOPT_QUICK_EXIT, 1L);  // as CURLOPT_QUICK_EXIT did before
#endif
        worker = std::thread([this] { run(); });
    }

    void run() {
        while (!ending) {
            startNewOnes();
            int running = 0;
            curl_multi_perform(multi.get(), &running);
            answerEndedOnes();
            curl_multi_poll(multi.get(), nullptr, 0, 1000 * 60, nullptr);  // or until it is woken up
        }
        for (const auto& transfer : transfers) curl_multi_remove_handle(multi.get(), transfer->curl.get());
        transfers.clear();
    }

    void startNewOnes() {
        std::vector<std::unique_ptr<Transfer>> added;
        {
            const std::lock_guard lock(mutex);
            added.swap(waiting);
        }
        for (std::unique_ptr<Transfer>& transfer : added) {
            prepare(*transfer);
            curl_multi_add_handle(multi.get(), transfer->curl.get());
            transfers.push_back(std::move(transfer));
        }
    }

    void answerEndedOnes() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi.get(), &left)) {
            const CURLcode code = message->data.result;  // `message` goes with its handle
            CURL* const curl = message->easy_handle;
            const auto ended =
                std::ranges::find(transfers, curl, [](const auto& t) { return t->curl.get(); });
            curl_multi_remove_handle(multi.get(), curl);
            gameThread.post([done = std::move((*ended)->done), response = answerOf(**ended, code)] {
                if (done) done(response);
            });
            transfers.erase(ended);
        }
    }

    GameThread& gameThread;
    std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> multi{nullptr, &curl_multi_cleanup};
    std::atomic<bool> ending = false;
    std::mutex mutex;
    std::vector<std::unique_ptr<Transfer>> waiting;
    std::vector<std::unique_ptr<Transfer>> transfers;  // the worker's
    std::thread worker;
};

Http::Http(GameThread& gameThread) : _state(std::make_unique<State>(gameThread)) {}

Http::~Http() {
    if (!_state->worker.joinable()) return;
    _state->ending = true;
    curl_multi_wakeup(_state->multi.get());
    _state->worker.join();
}

void Http::send(HttpRequest request, std::function<void(const HttpResponse&)> done) {
    {
        const std::lock_guard lock(_state->mutex);
        _state->waiting.push_back(std::make_unique<Transfer>(Transfer{std::move(request), std::move(done)}));
    }
    _state->startOnce();
    curl_multi_wakeup(_state->multi.get());
}

HttpResponse Http::sendAndWait(const HttpRequest& request) {
    Transfer transfer{request, {}};
    prepare(transfer);
    return answerOf(transfer, curl_easy_perform(transfer.curl.get()));
}

}  // namespace pelk
