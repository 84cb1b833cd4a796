#include "pelk/net/Http.h"

#include "pelk/base/GameThread.h"
#include "support/OneAnswerServer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <string>
#include <thread>

namespace pelk {
namespace {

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
        const test::OneAnswerServer server(c.answer);
        const HttpResponse response =
            Http::sendAndWait({.url = server.url(), .timeLimit = 5, .sizeLimit = c.sizeLimit});
        EXPECT_EQ(response.status, c.status) << c.name;
        EXPECT_EQ(response.body, c.body) << c.name;
    }
}

TEST(Http, SilentServersKeepNobodyWaiting) {
    const test::SilentServer silent;
    test::OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
    GameThread gameThread;
    bool answered = false;
    const auto begin = std::chrono::steady_clock::now();
    {
        Http http(gameThread);
        for (int i = 0; i < 10; ++i) http.send({.url = silent.url()}, {});
        http.send({.url = server.url()}, [&](const HttpResponse& answer) { answered = answer.isOk(); });
        for (int i = 0; i < 500 && !answered; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            gameThread.run();
        }
    }
    EXPECT_TRUE(answered);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(10)) << "nor does the end";
}

TEST(Http, AProxyIsAskedForOtherMachinesOnly) {
    const test::OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nhere");
    const test::OneAnswerServer proxy("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\naway");
    ::setenv("http_proxy", proxy.url().c_str(), 1);
    ::setenv("no_proxy", "other.example", 1);
    const auto ask = [](const std::string& url) {
        return Http::sendAndWait({.url = url, .timeLimit = 5}).body;
    };
    EXPECT_EQ(ask(server.url()), "here");
    EXPECT_EQ(ask("http://town.example:8000/"), "away");
    ::unsetenv("http_proxy");
    ::unsetenv("no_proxy");
}

TEST(Http, AnswersArriveOnTheGameThread) {
    test::OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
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
