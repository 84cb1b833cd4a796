/*
 * Plays the server's side of a WebSocket talk for one client, plain or over TLS. Constructing the
 * state already binds the port, then a thread accepts the client, performs the handshakes and runs
 * the test's talk with functions that read and write on the socket. When the talk returns, the
 * socket's destruction ends the connection.
 */
#include "support/SocketIoPeer.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <sys/socket.h>

#include <thread>

namespace test {
namespace {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;

template <class Socket>
void serve(Socket& socket, const std::function<void(const Line&)>& talk) {
    // Raises the limit for a message from the client to 64 MiB, as Beast would otherwise refuse
    // anything above 16 MiB.
    socket.read_message_max(64u << 20);
    socket.accept();
    talk({.hear =
              [&] {
                  std::string message;
                  auto buffer = asio::dynamic_buffer(message);
                  socket.read(buffer);
                  return message;
              },
          .say = [&](const std::string& message) { socket.write(asio::buffer(message)); },
          .saySlowly =
              [&](const std::string& message, std::chrono::milliseconds pause) {
                  // The + 1 keeps the step above zero for short messages, so the loop advances.
                  // 1000 bytes give parts of 11 and thus 91 of them; an empty message sends
                  // nothing.
                  const std::size_t part = message.size() / 100 + 1;
                  for (std::size_t said = 0; said < message.size(); said += part) {
                      const std::string next = message.substr(said, part);
                      // The flag is true for the last part alone, so the client receives all parts
                      // as one message.
                      socket.write_some(said + part >= message.size(), asio::buffer(next));
                      std::this_thread::sleep_for(pause);
                  }
              }});
}

}  // namespace

struct SocketIoPeer::State {
    void run(const std::function<void(const Line&)>& talk, const std::string& certificate) {
        try {
            tcp::socket client = acceptor.accept();
            if (certificate.empty()) {
                websocket::stream<tcp::socket> socket(std::move(client));
                serve(socket, talk);
                return;
            }
            asio::ssl::context identity(asio::ssl::context::tls_server);
            identity.use_certificate_chain_file(certificate);
            identity.use_private_key_file(certificate, asio::ssl::context::pem);
            websocket::stream<boost::beast::ssl_stream<tcp::socket>> socket(std::move(client), identity);
            socket.next_layer().handshake(asio::ssl::stream_base::server);
            serve(socket, talk);
        } catch (const std::exception&) {
            // The client went away, which is how most talks end.
        }
    }

    asio::io_context context;
    // Listens from here on, before the thread starts, so port() is valid at once and an early
    // client waits in the queue.
    tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
    std::thread thread;
};

SocketIoPeer::SocketIoPeer(std::function<void(const Line&)> talk, const std::string& certificate)
    : _state(std::make_unique<State>()) {
    _state->thread = std::thread(
        [state = _state.get(), talk = std::move(talk), certificate] { state->run(talk, certificate); });
}

SocketIoPeer::~SocketIoPeer() {
    ::shutdown(_state->acceptor.native_handle(), SHUT_RDWR);  // in case nobody came
    // The thread works on the state through a plain pointer, so it has to end before the state is
    // destroyed.
    _state->thread.join();
}

std::string SocketIoPeer::port() const { return std::to_string(_state->acceptor.local_endpoint().port()); }

}  // namespace test
