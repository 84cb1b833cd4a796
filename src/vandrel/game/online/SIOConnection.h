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
    static constexpr const char* kClassName = "quarlo.system.SIOConnection";
    /// A server on this machine.
    static constexpr const char* URL = "ws://127.0.0.1:8000";

    explicit SIOConnection(const std::string& url = URL, double timeout = 30);

    /// For the next `connect`; an empty one means `URL`.
    void setUrl(const std::string& url) { _url = url.empty() ? URL : url; }

    /// Hears once of each `connect` how it went. A connection that is lost and stays so counts as another
    /// failure when the time for connecting is over.
    void setOnConnectCb(std::function<void(bool failed, const std::string& why)> callback);
    void setOnDisconnectCb(std::function<void()> callback);
    void connect();
    void disconnect();
    [[nodiscard]] bool isConnected() const { return _client.connected(); }

    /// Null stands for a text that is not JSON. false before the first `connect`: then nothing is bound.
    bool on(const std::string& event, std::function<void(pelk::Json value)> hear);
    /// false between `disconnect` and `connect`: then it is lost.
    bool emit(const std::string& event, const std::string& json);
    /// How many bytes have come of the event that is still on its way; 0 between two of them.
    [[nodiscard]] std::size_t countArriving() const { return _client.countArriving(); }

    /// Once a frame.
    void pump();

private:
    void report(bool failed, const std::string& why);

    pelk::SocketIoClient _client;
    std::string _url;
    double _timeout;
    std::optional<double> _waitingSince;  ///< for a connection; nothing once that was reported
    bool _hasStarted = false;             ///< with the first `connect`
    bool _isOpen = false;                 ///< between `connect` and `disconnect`
    std::function<void(bool, const std::string&)> _onConnectCb;
    std::function<void()> _onDisconnectCb;
};

}  // namespace vandrel
