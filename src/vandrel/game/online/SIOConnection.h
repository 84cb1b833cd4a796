#pragma once

#include "pelk/base/Json.h"
#include "pelk/net/SocketIoClient.h"

#include <functional>
#include <optional>
#include <string>

namespace vandrel {

/// The line to the game server. What passes over it are named events, each with the JSON text of one value.
///
/// Everything is reported in `pump`, and nothing after `disconnect`.
class SIOConnection {
public:
    static constexpr const char* kClassName = "vandrel.game.online.SIOConnection";

    SIOConnection();

    /// Hears once of each `connect` how it went. A connection that is lost and stays so counts as another
    /// failure when the time for connecting is over.
    void setOnConnectCb(std::function<void(bool failed, const std::string& why)> callback);
    void setOnDisconnectCb(std::function<void()> callback);
    void connect(const std::string& url, double timeout);
    void disconnect();
    [[nodiscard]] bool isConnected() const { return _client.connected(); }

    /// Null stands for a text that is not JSON.
    void on(const std::string& event, std::function<void(pelk::Json value)> hear);
    /// false between `disconnect` and `connect`: then it is lost.
    bool emit(const std::string& event, const std::string& json);

    /// Once a frame.
    void pump();

private:
    void report(bool failed, const std::string& why);

    pelk::SocketIoClient _client;
    double _timeout = 0;
    std::optional<double> _waitingSince;  ///< for a connection; nothing once that was reported
    bool _isOpen = false;                 ///< between `connect` and `disconnect`
    std::function<void(bool, const std::string&)> _onConnectCb;
    std::function<void()> _onDisconnectCb;
};

}  // namespace vandrel
