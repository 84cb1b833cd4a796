#include "pelk/net/SocketIoClient.h"

#include "pelk/base/guard.h"
#include "pelk/net/SocketIoConnection.h"
#include "pelk/net/SocketThread.h"

#include <utility>
#include <vector>

namespace pelk {
namespace {

/// From the first client to the end of the program, so that a closed one still sends its last words.
SocketThread& sharedThread() {
    static SocketThread thread;
    return thread;
}

}  // namespace

struct SocketIoClient::State {
    struct Listener {
        std::string event;
        std::function<void(const std::string&)> callback;
    };

    explicit State(SocketThread& socketThread) : thread(socketThread) {}

    void hear(const SocketReport& report) {
        switch (report.kind) {
            case SocketReport::Kind::connected:
                isConnected = true;
                call(onConnected);
                break;
            case SocketReport::Kind::failed:
                connection.reset();
                call(std::exchange(onFail, nullptr), report.text);
                break;
            case SocketReport::Kind::lost:
                connection.reset();
                isConnected = false;
                call(onDisconnected);
                break;
            case SocketReport::Kind::event:
                hearEvent(report);
                break;
        }
    }

    void hearEvent(const SocketReport& report) {
        const auto heardOn = connection;
        for (std::size_t i = 0; i < listeners.size() && connection == heardOn; ++i) {
            if (listeners[i].event == report.name) call(listeners[i].callback, report.text);
        }
    }

    /// By value: the callback may set another one in its place.
    template <class Callback, class... Values>
    static void call(Callback callback, const Values&... values) {
        if (callback) guarded([&] { callback(values...); });
    }

    SocketThread& thread;
    std::shared_ptr<SocketIoConnection> connection;
    bool isConnected = false;
    std::function<void(const std::string&)> onFail;
    std::function<void()> onConnected, onDisconnected;
    std::vector<Listener> listeners;
};

SocketIoClient::SocketIoClient() : SocketIoClient(sharedThread()) {}

SocketIoClient::SocketIoClient(SocketThread& thread) : _state(std::make_shared<State>(thread)) {}

SocketIoClient::~SocketIoClient() { close(); }

void SocketIoClient::connect(const std::string& url, std::function<void(const std::string&)> onFail) {
    close();
    _state->onFail = std::move(onFail);
    _state->connection = std::make_shared<SocketIoConnection>(_state->thread, url);
}

void SocketIoClient::close() {
    _state->connection.reset();
    _state->isConnected = false;
    _state->onFail = nullptr;
}

bool SocketIoClient::connected() const { return _state->isConnected; }

void SocketIoClient::onConnected(std::function<void()> callback) {
    _state->onConnected = std::move(callback);
}

void SocketIoClient::onDisconnected(std::function<void()> callback) {
    _state->onDisconnected = std::move(callback);
}

void SocketIoClient::on(const std::string& event, std::function<void(const std::string&)> callback) {
    _state->listeners.push_back({event, std::move(callback)});
}

void SocketIoClient::emit(const std::string& event, const std::string& text) {
    if (_state->connection) _state->connection->send(event, text);
}

std::size_t SocketIoClient::countArriving() const {
    return _state->connection ? _state->connection->countArriving() : 0;
}

void SocketIoClient::pump() {
    const std::shared_ptr<State> state = _state;  // a callback may destroy the client
    const std::shared_ptr<SocketIoConnection> connection = state->connection;
    if (!connection) return;
    for (const SocketReport& report : connection->takeReports()) {
        if (state->connection != connection) return;
        state->hear(report);
    }
}

}  // namespace pelk
