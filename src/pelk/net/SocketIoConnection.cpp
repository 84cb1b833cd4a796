#include "pelk/net/SocketIoConnection.h"

#include "pelk/base/Json.h"
#include "pelk/base/Log.h"
#include "pelk/net/SocketThread.h"
#include "pelk/net/message.h"
#include "pelk/net/url.h"

// Boost looks for coroutines where Clang no longer has them.
#define BOOST_ASIO_HAS_CO_AWAIT 1
#define BOOST_ASIO_HAS_STD_COROUTINE 1
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <netdb.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstring>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace pelk {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::awaitable, asio::use_awaitable;
using asio::ip::tcp;
using std::chrono::milliseconds, std::chrono::seconds;

using PlainSocket = websocket::stream<beast::tcp_stream>;
using SecureSocket = websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

/// For each step of the way: name, connection, encryption, greeting, goodbye.
constexpr seconds patience{20};
/// In bytes. What the system has taken can't be overtaken any more, also not by a sign of life.
constexpr int mostOnTheWay = 1 << 17;
/// A whole city is a message.
constexpr std::size_t largestMessage = 64u << 20;

constexpr std::string_view ping = "2", pong = "3";

/// A name that is being looked up. The system's call can take minutes and can't be interrupted, so it has a
/// thread that nobody waits for.
struct Lookup {
    std::atomic<bool> isDone = false;
    std::vector<tcp::endpoint> found;

    void run(const std::string& host, const std::string& port) {
        addrinfo wanted{};
        wanted.ai_socktype = SOCK_STREAM;
        addrinfo* first = nullptr;
        if (::getaddrinfo(host.c_str(), port.c_str(), &wanted, &first) == 0) {
            for (const addrinfo* info = first; info; info = info->ai_next) {
                tcp::endpoint endpoint;
                endpoint.resize(info->ai_addrlen);
                std::memcpy(endpoint.data(), info->ai_addr, info->ai_addrlen);
                found.push_back(endpoint);
            }
            ::freeaddrinfo(first);
        }
        isDone = true;
    }
};

awaitable<std::vector<tcp::endpoint>> lookUp(std::string host, std::string port) {
    const auto lookup = std::make_shared<Lookup>();
    std::thread([lookup, host, port] { lookup->run(host, port); }).detach();

    asio::steady_timer pause(co_await asio::this_coro::executor);
    const auto begin = std::chrono::steady_clock::now();
    while (!lookup->isDone) {
        if (std::chrono::steady_clock::now() - begin > patience) break;
        pause.expires_after(milliseconds(10));
        co_await pause.async_wait(use_awaitable);
    }
    if (!lookup->isDone || lookup->found.empty()) throw std::runtime_error("The server's name is not known");
    co_return lookup->found;
}

/// How long the server may be silent. It tells so in its greeting, in milliseconds.
milliseconds silenceAllowedBy(const std::string& greeting) {
    const auto terms = greeting.starts_with('0') ? parseMessage(greeting.substr(1)) : std::nullopt;
    if (!terms) throw std::runtime_error("This is no Socket.IO server");
    // It may wait longer for answers, which come late on a slow line.
    return milliseconds(readInt(*terms, "pingInterval").value_or(25000)) +
           std::min<milliseconds>(milliseconds(readInt(*terms, "pingTimeout").value_or(20000)), patience);
}

std::string eventPacket(const std::string& event, const std::string& text) {
    return "42" + Json::array({event, text}).dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::optional<SocketReport> readEvent(std::string_view packet) {
    const std::size_t begin = packet.find('[');
    const auto content = begin == packet.npos ? std::nullopt : parseMessage(packet.substr(begin));
    if (!content || content->empty() || !content->front().is_string()) return std::nullopt;
    const bool hasText = content->size() > 1 && content->at(1).is_string();
    return SocketReport{SocketReport::Kind::event, content->front(), hasText ? content->at(1) : ""};
}

}  // namespace

/// All but the reports and the count belongs to the network's thread.
class SocketIoConnection::Talk {
public:
    explicit Talk(asio::io_context& context) : _news(context, asio::steady_timer::time_point::max()) {}

    static awaitable<void> run(std::shared_ptr<Talk> talk, std::string url) {
        std::string why;
        try {
            const std::optional<SocketAddress> address = readSocketAddress(url);
            if (!address) throw std::runtime_error("This is no server's address");
            if (address->secure) {
                co_await talkSecurely(talk, *address);
            } else {
                const auto executor = co_await asio::this_coro::executor;
                co_await talkOver(std::make_shared<PlainSocket>(executor), talk, *address);
            }
        } catch (const std::exception& error) {
            why = error.what();
        }
        talk->end(why);
    }

    void send(std::string packet) {
        _outbox.push_back(std::move(packet));
        _news.cancel();
    }

    void close() {
        _isClosing = true;
        _news.cancel();
        if (!_isConnected) cut();
    }

    [[nodiscard]] std::vector<SocketReport> takeReports() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_reports, {});
    }

    [[nodiscard]] std::size_t countArriving() const { return _arriving; }

private:
    static awaitable<void> talkSecurely(std::shared_ptr<Talk> talk, SocketAddress address) {
        asio::ssl::context trust(asio::ssl::context::tls_client);
        trust.set_default_verify_paths();
        trust.set_verify_mode(asio::ssl::verify_peer);
        const auto executor = co_await asio::this_coro::executor;
        const auto socket = std::make_shared<SecureSocket>(executor, trust);
        socket->next_layer().set_verify_callback(asio::ssl::host_name_verification(address.host));
        SSL_set_tlsext_host_name(socket->next_layer().native_handle(), address.host.c_str());
        co_await talkOver(socket, talk, address);
    }

    template <class Socket>
    static awaitable<void> talkOver(std::shared_ptr<Socket> socket, std::shared_ptr<Talk> talk,
                                    SocketAddress address) {
        const std::vector<tcp::endpoint> endpoints = co_await lookUp(address.host, address.port);
        talk->_cut = [socket] { beast::get_lowest_layer(*socket).close(); };
        if (talk->_isClosing) co_return;

        co_await reach(*socket, endpoints);
        co_await greet(*socket, *talk, address);
        co_await enter(*socket, *talk);
        talk->_isConnected = true;
        talk->report({SocketReport::Kind::connected, {}, {}});

        asio::co_spawn(socket->get_executor(), write(socket, talk), asio::detached);
        while (true) {
            const std::string packet = co_await talk->read(*socket);
            talk->hear(packet);
        }
    }

    template <class Socket>
    static awaitable<void> reach(Socket& socket, const std::vector<tcp::endpoint>& endpoints) {
        beast::tcp_stream& connection = beast::get_lowest_layer(socket);
        connection.expires_after(patience);
        co_await connection.async_connect(endpoints, use_awaitable);
        connection.socket().set_option(tcp::no_delay(true));
        connection.socket().set_option(asio::socket_base::send_buffer_size(mostOnTheWay));
        if constexpr (std::is_same_v<Socket, SecureSocket>) {
            co_await socket.next_layer().async_handshake(asio::ssl::stream_base::client, use_awaitable);
        }
        connection.expires_never();  // from here on the WebSocket has its own limits
    }

    template <class Socket>
    static awaitable<void> greet(Socket& socket, Talk& talk, const SocketAddress& address) {
        socket.set_option(websocket::stream_base::timeout{patience, patience, false});
        socket.read_message_max(largestMessage);
        // Cities shrink to a tenth. Each message stands for itself, so nobody has to remember the last one.
        websocket::permessage_deflate packing;
        packing.client_enable = packing.client_no_context_takeover = packing.server_no_context_takeover =
            true;
        socket.set_option(packing);
        co_await socket.async_handshake(address.host + ":" + address.port,
                                        "/socket.io/?EIO=4&transport=websocket", use_awaitable);
        const std::string greeting = co_await talk.read(socket);
        // Its own pings stop while it waits for the answer to one, which comes after the message that is
        // being sent. Ours pass between the parts of that.
        constexpr bool withPings = true;
        socket.set_option(websocket::stream_base::timeout{patience, silenceAllowedBy(greeting), withPings});
    }

    /// Only who has entered may send events.
    template <class Socket>
    static awaitable<void> enter(Socket& socket, Talk& talk) {
        co_await socket.async_write(asio::buffer("40", 2), use_awaitable);
        while (true) {
            const std::string packet = co_await talk.read(socket);
            if (packet.starts_with("40")) co_return;
            if (packet.starts_with("44")) throw std::runtime_error("The server refuses the connection");
            if (packet == ping) co_await socket.async_write(asio::buffer(pong), use_awaitable);
        }
    }

    template <class Socket>
    awaitable<std::string> read(Socket& socket) {
        constexpr std::size_t asMuchAsThereIs = 0;
        std::string message;
        auto buffer = asio::dynamic_buffer(message);
        do {
            co_await socket.async_read_some(buffer, asMuchAsThereIs, use_awaitable);
            _arriving = socket.is_message_done() ? 0 : message.size();
        } while (!socket.is_message_done());
        co_return message;
    }

    template <class Socket>
    static awaitable<void> write(std::shared_ptr<Socket> socket, std::shared_ptr<Talk> talk) {
        try {
            while (!talk->_hasEnded) {
                if (!talk->_outbox.empty()) {
                    const std::string packet = std::move(talk->_outbox.front());
                    talk->_outbox.pop_front();
                    co_await socket->async_write(asio::buffer(packet), use_awaitable);
                } else if (talk->_isClosing) {
                    co_await socket->async_close(websocket::close_code::normal, use_awaitable);
                    co_return;
                } else {
                    beast::error_code wokenUp;
                    co_await talk->_news.async_wait(asio::redirect_error(use_awaitable, wokenUp));
                }
            }
        } catch (const std::exception&) {
            talk->cut();  // so that reading ends as well, which reports it
        }
    }

    void hear(const std::string& packet) {
        if (packet == ping) {
            send(std::string(pong));
        } else if (packet.starts_with("42")) {
            std::optional<SocketReport> event = readEvent(packet);
            if (event) {
                report(std::move(*event));
            } else {
                logLine(Severity::warning, "pelk.SocketIo", "An event that can't be read was left out");
            }
        } else if (packet.starts_with("41") || packet == "1") {
            throw std::runtime_error("The server ended the connection");
        }
    }

    void report(SocketReport report) {
        const std::lock_guard lock(_mutex);
        _reports.push_back(std::move(report));
    }

    void cut() {
        if (_cut) _cut();
    }

    void end(const std::string& why) {
        _hasEnded = true;
        _news.cancel();
        cut();
        _cut = nullptr;
        report({_isConnected ? SocketReport::Kind::lost : SocketReport::Kind::failed, {}, why});
    }

    std::mutex _mutex;
    std::vector<SocketReport> _reports;
    std::atomic<std::size_t> _arriving = 0;

    std::deque<std::string> _outbox;
    asio::steady_timer _news;  ///< cancelled when there is something to do for `write`
    std::function<void()> _cut;
    bool _isConnected = false;
    bool _isClosing = false;
    bool _hasEnded = false;
};

SocketIoConnection::SocketIoConnection(SocketThread& thread, std::string url)
    : _thread(thread), _talk(std::make_shared<Talk>(thread.context())) {
    asio::co_spawn(_thread.context(), Talk::run(_talk, std::move(url)), asio::detached);
}

SocketIoConnection::~SocketIoConnection() {
    asio::post(_thread.context(), [talk = _talk] { talk->close(); });
}

void SocketIoConnection::send(const std::string& event, const std::string& text) {
    asio::post(_thread.context(), [talk = _talk, event, text] { talk->send(eventPacket(event, text)); });
}

std::vector<SocketReport> SocketIoConnection::takeReports() { return _talk->takeReports(); }

std::size_t SocketIoConnection::countArriving() const { return _talk->countArriving(); }

}  // namespace pelk
