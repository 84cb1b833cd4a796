#include "vandrel/game/online/GameClient.h"

#include "pelk/Platform.h"
#include "pelk/base/guard.h"
#include "pelk/net/message.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerDataValidator.h"
#include "vandrel/game/online/ServerEvents.h"

#include <string_view>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using CALL = ServerCalls::CALL;

constinit const quarlo::Logger gameClientLog(GameClient::kClassName);

void showSystemMessage(const Json& message) {
    const auto& show = pelk::platform().device.showMessage;
    if (!show) return;
    const auto text = [&message](const char* name) { return pelk::readText(message, name); };
    show(text("title").value_or(""), text("message").value_or(""), text("button").value_or("OK"));
}

/// What the log tells of answers on which hardly anybody acts.
constexpr std::pair<std::string_view, const char*> confirmations[] = {
    {ServerEvents::STATE, "State pulled"},
    {ServerEvents::SOC_FRIENDS_REPORTED, "Soc friends reported"},
    {ServerEvents::FRIEND_ADDED, "Added friend"},
    {ServerEvents::FRIEND_REMOVED, "Removed friend"},
    {ServerEvents::NOTIFICATIONS, "got notifications"},
    {ServerEvents::NOTIFICATIONS_DISMISSED, "dismissed notifications"},
    {ServerEvents::NOTIFICATION_POSTED, "posted notification"},
};

/// Each note travels as a text of its own, since other players write it.
void unpackNotes(Json& payload) {
    for (Json& notification : payload["list"]) {
        Json& note = notification["payload"];
        note = pelk::parseMessage(note.get_ref<const std::string&>()).value_or(Json());
    }
}

}  // namespace

GameClient::GameClient()
    : _socket(quarlo::config().game.server.url, quarlo::config().game.server.connectTimeout),
      _pump([this](double) { _socket.pump(); }) {
    _socket.setOnConnectCb([this](bool failed, const std::string& why) { hearConnect(failed, why); });
    _socket.setOnDisconnectCb([this] { hearDisconnect(); });
}

bool GameClient::connect() {
    if (_socket.isConnected()) {
        gameClientLog.info("Socket already connected.");
        return false;
    }
    _socket.setUrl(quarlo::config().game.server.url);
    _socket.connect();
    if (std::exchange(_isBound, true)) return true;
    for (const auto& [event, schema] : ServerEvents::schemas()) {
        _socket.on(event, [this, event = event](Json payload) { hear(event, std::move(payload)); });
    }
    return true;
}

void GameClient::disconnect() {
    _socket.disconnect();
    hearDisconnect();
}

void GameClient::hearDisconnect() {
    _isLoggedIn = false;
    if (onDisconnect) onDisconnect();
}

void GameClient::hearConnect(bool failed, const std::string& why) {
    if (failed) {
        gameClientLog.error("No connection to the game server:", why);
        disconnect();
    }
    if (onConnect) onConnect(!failed);
}

// Events

void ServerListener::on(const std::string& event, Hear hear) { on(gameClient(), event, std::move(hear)); }

void ServerListener::on(GameClient& client, const std::string& event, Hear hear) {
    if (!pelk::expect(ServerEvents::schemas().contains(event), "an event without a schema is never heard"))
        return;
    _hearing.push_back(std::make_shared<Hear>(std::move(hear)));
    auto& listeners = client._listeners[event];
    listeners.removeIf([](const auto& listener) { return listener.expired(); });
    listeners.add(_hearing.back());
}

void GameClient::hear(const std::string& event, Json payload) {
    ServerDataValidator::Result result =
        ServerDataValidator::validate(std::move(payload), ServerEvents::schemas().at(event));
    if (!result.status) {
        gameClientLog.error("The server's", event, "can't be used:", result.msg);
        // Whoever waits for an account has to ask for another one.
        if (event == ServerEvents::CREDS) refuse(CALL::REGISTER, "InvalidCreds", result.msg);
        return;
    }
    actOn(event, result.data);
    _listeners[event].forEach([&heard = result.data](const auto& listener) {
        // Who ends while the others hear it must not be called any more.
        if (const auto hearing = listener.lock()) pelk::guarded([&] { (*hearing)(heard); });
    });
}

/// As if the server had refused the call.
void GameClient::refuse(const std::string& call, const std::string& type, const std::string& why) {
    hear(ServerEvents::ERROR, {{"type", type}, {"msg", why}, {"call", call}});
}

/// What concerns the connection itself, before anybody else hears of it.
void GameClient::actOn(const std::string& event, Json& payload) {
    for (const auto& [confirmation, told] : confirmations) {
        if (event == confirmation) gameClientLog.info(told);
    }
    if (event == ServerEvents::LOGGEDIN) _isLoggedIn = true;
    if (event == ServerEvents::LOGGEDOUT) _isLoggedIn = false;
    if (event == ServerEvents::LOGGEDIN_OTHER_DEVICE) logout();
    if (event == ServerEvents::SHOW_MESSAGE) showSystemMessage(payload);
    if (event == ServerEvents::NOTIFICATIONS) unpackNotes(payload);
}

}  // namespace vandrel
