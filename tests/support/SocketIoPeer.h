#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

namespace test {

/// The far end of a connection, as the thread of a test's server uses it.
struct Line {
    std::function<std::string()> hear;
    std::function<void(const std::string&)> say;
    /// A message that takes its time, as over a slow line: in a hundred parts, with a pause after each.
    std::function<void(const std::string&, std::chrono::milliseconds pause)> saySlowly;

    /// What a server says to whoever connects.
    void welcome() const {
        say(R"(0{"sid":"a","upgrades":[],"pingInterval":25000,"pingTimeout":20000,"maxPayload":1000000})");
        if (hear() == "40") say(R"(40{"sid":"b"})");
    }
};

/// A WebSocket server on loopback for one client. It does what `talk` says, then ends the connection.
class SocketIoPeer {
public:
    /// With a certificate and its key, both in one PEM file, it speaks TLS.
    explicit SocketIoPeer(std::function<void(const Line&)> talk, const std::string& certificate = {});
    /// Waits until the talk has ended.
    ~SocketIoPeer();

    [[nodiscard]] std::string port() const;
    [[nodiscard]] std::string url() const { return "ws://127.0.0.1:" + port(); }

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace test
