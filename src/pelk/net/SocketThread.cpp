#include "pelk/net/SocketThread.h"

#include <openssl/ssl.h>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>

#include <thread>

namespace pelk {

struct SocketThread::State {
    boost::asio::io_context context{1};
    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> work{context.get_executor()};
    std::thread thread;
};

SocketThread::SocketThread() {
    // What begins first ends last: the thread may outlive everything else, but not the encryption it uses.
    ::OPENSSL_init_ssl(0, nullptr);
    _state = std::make_unique<State>();
}

SocketThread::~SocketThread() {
    _state->context.stop();
    if (_state->thread.joinable()) _state->thread.join();
}

boost::asio::io_context& SocketThread::context() {
    if (!_state->thread.joinable()) {
        _state->thread = std::thread([context = &_state->context] { context->run(); });
    }
    return _state->context;
}

}  // namespace pelk
