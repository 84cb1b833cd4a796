#include "pelk/net/SocketThread.h"

#include <openssl/ssl.h>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>

#include <chrono>
#include <future>
#include <optional>
#include <thread>

namespace pelk {
namespace {

constexpr std::chrono::seconds farewellPatience{3};

}  // namespace

struct SocketThread::State {
    boost::asio::io_context context{1};
    std::optional<boost::asio::executor_work_guard<boost::asio::io_context::executor_type>> work{
        context.get_executor()};
    std::promise<void> hasSaidAll;
    std::thread thread;
};

SocketThread::SocketThread() {
    // What begins first ends last: the thread may outlive everything else, but not the encryption it uses.
    ::OPENSSL_init_ssl(0, nullptr);
    _state = std::make_unique<State>();
}

SocketThread::~SocketThread() {
    if (!_state->thread.joinable()) return;
    // A city that was saved as the game ended still reaches its server, unless that one keeps us waiting.
    _state->work.reset();
    _state->hasSaidAll.get_future().wait_for(farewellPatience);
    _state->context.stop();
    _state->thread.join();
}

boost::asio::io_context& SocketThread::context() {
    if (!_state->thread.joinable()) {
        _state->thread = std::thread([state = _state.get()] {
            state->context.run();
            state->hasSaidAll.set_value();
        });
    }
    return _state->context;
}

}  // namespace pelk
