/*
 * Gives tests of network clients a TCP server on a free loopback port. The base class listens as
 * soon as it is constructed, and the system completes connections even though nothing accepts them
 * there. The derived class adds a thread that takes one connection after another, reads once,
 * sends the current answer and closes.
 */
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <mutex>
#include <string>
#include <thread>
#include <utility>

namespace test {

/// Lets everybody on loopback connect and never says a word.
class SilentServer {
public:
    SilentServer() {
        // The port stays 0, so the system picks a free one, and getsockname has to read it back
        // for url().
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        ::bind(_socket, reinterpret_cast<sockaddr*>(&address), length);
        ::listen(_socket, 16);
        ::getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &length);
        _port = ntohs(address.sin_port);
    }
    ~SilentServer() { ::close(_socket); }
    SilentServer(const SilentServer&) = delete;
    SilentServer& operator=(const SilentServer&) = delete;

    [[nodiscard]] std::string url() const { return "http://127.0.0.1:" + std::to_string(_port) + "/"; }

protected:
    const int _socket = ::socket(AF_INET, SOCK_STREAM, 0);

private:
    int _port = 0;
};

/// Answers each connection on loopback with one fixed text, then ends.
class OneAnswerServer : public SilentServer {
public:
    explicit OneAnswerServer(std::string answer) : _answer(std::move(answer)) {
        _thread = std::thread([this] { serve(); });
    }
    ~OneAnswerServer() {
        ::shutdown(_socket, SHUT_RDWR);
        // The shutdown makes the waiting accept fail, which ends serve(). Only after this join may
        // the base class close the socket.
        _thread.join();
    }
    void setAnswer(std::string answer) {
        const std::lock_guard lock(_mutex);
        _answer = std::move(answer);
    }
    // Filled before the answer goes out and overwritten by each connection.
    std::string request;

private:
    void serve() {
        while (true) {
            const int peer = ::accept(_socket, nullptr, nullptr);
            if (peer < 0) return;
            char buffer[4096];
            const ssize_t count = ::recv(peer, buffer, sizeof buffer, 0);
            request.assign(buffer, count > 0 ? static_cast<std::size_t>(count) : 0);
            const std::string answer = getAnswer();
            ::send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
            ::close(peer);
        }
    }

    std::string getAnswer() {
        const std::lock_guard lock(_mutex);
        return _answer;
    }

    std::mutex _mutex;
    std::string _answer;
    std::thread _thread;
};

}  // namespace test
