#include "vandrel/game/online/SIOConnection.h"

#include "pelk/Platform.h"
#include "pelk/net/message.h"
#include "quarlo/log/Logger.h"

#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger sioConnectionLog(SIOConnection::kClassName);

constexpr std::size_t longestTraced = 200;

double now() { return pelk::platform().clock.deviceTime(); }

/// A message as the log may show it: without secrets, and without whole cities.
Json traced(const Json& value) {
    if (value.is_string() && value.get_ref<const std::string&>().size() > longestTraced) return "...";
    if (!value.is_structured()) return value;
    Json copy = value;
    for (const auto& [name, member] : copy.items()) member = name == "secret" ? "..." : traced(member);
    return copy;
}

void trace(const char* marker, const std::string& event, const std::string& json) {
    if (!sioConnectionLog.isOn(quarlo::LogLevel::debug)) return;
    sioConnectionLog.debug(marker, event, traced(pelk::parseMessage(json).value_or(Json())));
}

}  // namespace

SIOConnection::SIOConnection(const std::string& url, double timeout) : _timeout(timeout) {
    setUrl(url);
    _client.onConnected([this] { report(false, {}); });
    _client.onDisconnected([this] {
        _waitingSince = now();
        if (_onDisconnectCb) _onDisconnectCb();
    });
}

void SIOConnection::setOnConnectCb(std::function<void(bool, const std::string&)> callback) {
    _onConnectCb = std::move(callback);
}

void SIOConnection::setOnDisconnectCb(std::function<void()> callback) {
    _onDisconnectCb = std::move(callback);
}

void SIOConnection::connect() {
    _hasStarted = _isOpen = true;
    _waitingSince = now();
    _client.connect(_url, [this](const std::string& why) { report(true, why); });
}

void SIOConnection::disconnect() {
    _isOpen = false;
    _waitingSince.reset();
    _client.close();
}

void SIOConnection::report(bool failed, const std::string& why) {
    _waitingSince.reset();
    if (_onConnectCb) _onConnectCb(failed, why);
}

bool SIOConnection::on(const std::string& event, std::function<void(Json)> hear) {
    if (!_hasStarted) {
        sioConnectionLog.debug("Not registered without a connection:", event);
        return false;
    }
    _client.on(event, [event, hear = std::move(hear)](const std::string& text) {
        trace("<<<", event, text);
        hear(pelk::parseMessage(text).value_or(Json()));
    });
    return true;
}

bool SIOConnection::emit(const std::string& event, const std::string& json) {
    if (!_isOpen) {
        sioConnectionLog.info("Can't be sent without a connection:", event);
        return false;
    }
    trace(">>>", event, json);
    _client.emit(event, json);
    return true;
}

void SIOConnection::pump() {
    _client.pump();  // first: after a long frame the answer may be waiting here
    if (_waitingSince && now() - *_waitingSince >= _timeout) {
        sioConnectionLog.error("Connection timed out");
        _client.close();
        report(true, "Connection timed out");
    }
}

}  // namespace vandrel
