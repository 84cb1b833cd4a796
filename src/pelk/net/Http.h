#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

namespace pelk {

struct HttpRequest {
    std::string url;
    std::string userAgent;
    /// Sent with POST when `post` is set.
    std::string body;
    bool post = false;
    double timeLimit = 30;
    std::size_t sizeLimit = 64u << 20;
};

struct HttpResponse {
    /// 0 when no complete answer came.
    int status = 0;
    std::string body;
    [[nodiscard]] bool isOk() const { return status == 200; }
};

class GameThread;

/// HTTP on a few workers; answers arrive on the game thread.
class Http {
public:
    explicit Http(GameThread& gameThread);
    ~Http();

    void send(HttpRequest request, std::function<void(const HttpResponse&)> done);
    /// Waits for the answer: for tools and tests.
    [[nodiscard]] static HttpResponse sendAndWait(const HttpRequest& request);

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
