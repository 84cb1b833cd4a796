#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

namespace pelk {

class SocketThread;

/// Speaks with a Socket.IO server (protocol 5, over WebSocket alone) in named events that carry one text
/// each.
///
/// The game thread never waits for it, and every callback runs in `pump`. A callback may close, connect anew
/// or even destroy the client.
class SocketIoClient {
public:
    SocketIoClient();
    explicit SocketIoClient(SocketThread& thread);
    /// Closes the connection.
    ~SocketIoClient();
    SocketIoClient(const SocketIoClient&) = delete;
    SocketIoClient& operator=(const SocketIoClient&) = delete;

    /// Connects to "wss://host:port", whose certificate must be valid, or to "ws://host:port". A connection
    /// that stands is closed first. `onFail` hears why there is none; one that is lost later is not made
    /// again by itself.
    void connect(const std::string& url, std::function<void(const std::string& why)> onFail);
    /// Ends the connection: what was emitted is still sent, but nothing more is reported.
    void close();
    /// Whether there is a connection, as the callbacks know it: that changes in `pump` and with `close`.
    [[nodiscard]] bool connected() const;

    void onConnected(std::function<void()> callback);
    /// The connection was lost or ended by the server.
    void onDisconnected(std::function<void()> callback);
    /// Calls back for every event of that name, from now on and on every later connection.
    void on(const std::string& event, std::function<void(const std::string& text)> callback);
    /// Waits for a connection that is being made; without one it is lost.
    void emit(const std::string& event, const std::string& text);
    /// How many bytes have come of the event that is still on its way; 0 between two of them.
    [[nodiscard]] std::size_t countArriving() const;

    /// Runs the callbacks for what happened since the last time. Once a frame.
    void pump();

private:
    struct State;
    std::shared_ptr<State> _state;
};

}  // namespace pelk
