#include "pelk/net/Http.h"

#include "pelk/base/GameThread.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

namespace pelk {
namespace {

/// Answers each connection on loopback with one fixed text, then ends.
class OneAnswerServer {
public:
    explicit OneAnswerServer(std::string answer) : _answer(std::move(answer)) {
        _socket = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        ::bind(_socket, reinterpret_cast<sockaddr*>(&address), length);
        ::listen(_socket, 4);
        ::getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &length);
        _port = ntohs(address.sin_port);
        _thread = std::thread([this] { serve(); });
    }
    ~OneAnswerServer() {
        ::shutdown(_socket, SHUT_RDWR);
        _thread.join();
        ::close(_socket);
    }
    [[nodiscard]] std::string url() const { return "http://127.0.0.1:" + std::to_string(_port) + "/"; }
    std::string request;

private:
    void serve() {
        while (true) {
            const int peer = ::accept(_socket, nullptr, nullptr);
            if (peer < 0) return;
            char buffer[4096];
            const ssize_t count = ::recv(peer, buffer, sizeof buffer, 0);
            request.assign(buffer, count > 0 ? static_cast<std::size_t>(count) : 0);
            ::send(peer, _answer.data(), _answer.size(), MSG_NOSIGNAL);
            ::close(peer);
        }
    }

    std::string _answer;
    int _socket = -1;
    int _port = 0;
    std::thread _thread;
};

TEST(Http, OnlyACompleteAnswerCounts) {
    struct Case {
        const char* name;
        const char* answer;
        std::size_t sizeLimit;
        int status;
        const char* body;
    };
    const Case cases[] = {
        {"complete", "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello", 100, 200, "hello"},
        {"cut off", "HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nhello", 100, 0, ""},
        {"too large", "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello", 4, 0, ""},
        {"an error page", "HTTP/1.1 404 Gone\r\nContent-Length: 2\r\n\r\nno", 100, 404, "no"},
        {"a way to local files", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n", 100, 0, ""},
    };
    for (const Case& c : cases) {
        const OneAnswerServer server(c.answer);
        const HttpResponse response =
            Http::sendAndWait({.url = server.url(), .timeLimit = 5, .sizeLimit = c.sizeLimit});
        EXPECT_EQ(response.status, c.status) << c.name;
        EXPECT_EQ(response.body, c.body) << c.name;
    }
}

TEST(Http, AnswersArriveOnTheGameThread) {
    OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
    GameThread gameThread;
    HttpResponse response;
    Http http(gameThread);
    http.send({.url = server.url(), .userAgent = "Fetcher", .body = "a=1", .post = true},
              [&](const HttpResponse& answer) { response = answer; });
    for (int i = 0; i < 500 && !response.isOk(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        gameThread.run();
    }
    EXPECT_EQ(response.body, "ok");
    EXPECT_NE(server.request.find("POST"), std::string::npos);
    EXPECT_NE(server.request.find("User-Agent: Fetcher"), std::string::npos);
    EXPECT_TRUE(server.request.ends_with("a=1"));
}

}  // namespace
}  // namespace pelk
