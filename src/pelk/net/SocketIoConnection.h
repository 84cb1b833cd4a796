#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

namespace pelk {

class SocketThread;

/// What became known of a connection.
struct SocketReport {
    enum class Kind { connected, failed, lost, event };

    Kind kind;
    /// The event's.
    std::string name;
    /// The event's, or why there is no connection.
    std::string text;
};

/// The network's side of a SocketIoClient: one connection, from its making to its end. It answers the
/// server's pings by itself, so a game that loads for a while stays connected.
class SocketIoConnection {
public:
    SocketIoConnection(SocketThread& thread, std::string url);
    /// What waits is still sent before the connection ends; nobody waits for that.
    ~SocketIoConnection();

    void send(const std::string& event, const std::string& text);
    [[nodiscard]] std::vector<SocketReport> takeReports();
    /// How many bytes have come of the message that is still on its way; 0 between two messages.
    [[nodiscard]] std::size_t countArriving() const;

private:
    class Talk;
    SocketThread& _thread;
    std::shared_ptr<Talk> _talk;
};

}  // namespace pelk
