#include "pelk/base/GameThread.h"
#include "pelk/net/Http.h"
#include "pelk/net/SocketIoClient.h"
#include "pelk/net/SocketThread.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <chrono>
#include <string_view>
#include <thread>

namespace pelk {
namespace {

constexpr std::string_view slowName = "slow.invalid";

TEST(SlowNames, KeepNobodyWaiting) {
    using Clock = std::chrono::steady_clock;
    struct Case {
        const char* name;
        std::function<void()> work;
    };
    const Case cases[] = {
        {"a request with its time limit",
         [] { EXPECT_EQ(Http::sendAndWait({.url = "http://slow.invalid/", .timeLimit = 0.2}).status, 0); }},
        {"the end of the game during a request",
         [] {
             GameThread gameThread;
             Http http(gameThread);
             http.send({.url = "http://slow.invalid/"}, {});
             std::this_thread::sleep_for(std::chrono::milliseconds(100));
         }},
        {"the end of the game while it connects",
         [] {
             SocketThread thread;
             SocketIoClient client(thread);
             client.connect("ws://slow.invalid", {});
             std::this_thread::sleep_for(std::chrono::milliseconds(100));
         }},
    };
    for (const Case& c : cases) {
        const Clock::time_point begin = Clock::now();
        c.work();
        EXPECT_LT(Clock::now() - begin, std::chrono::seconds(5)) << c.name;
    }
}

}  // namespace
}  // namespace pelk

/// Takes the place of the system's own in this program.
int getaddrinfo(const char* host, const char* service, const addrinfo* wanted, addrinfo** found) {
    if (host && host == pelk::slowName) {
        std::this_thread::sleep_for(std::chrono::seconds(30));
        return EAI_AGAIN;
    }
    static const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(::dlsym(RTLD_NEXT, "getaddrinfo"));
    return lookUp(host, service, wanted, found);
}
