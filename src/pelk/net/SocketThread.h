#pragma once

#include <memory>

namespace boost::asio {
class io_context;
}

namespace pelk {

/// The thread on which all sockets read and write. A game that never connects starts none.
class SocketThread {
public:
    SocketThread();
    /// What closed connections were given still goes out, for a few seconds at most. Then all are cut.
    ~SocketThread();

    /// Where its work is posted to.
    [[nodiscard]] boost::asio::io_context& context();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
