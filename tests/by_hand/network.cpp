// Talks to a game server without a game, and writes down what each side says, secrets excepted.
#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/config/Config.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/SIOConnection.h"
#include "vandrel/game/online/ServerEvents.h"

#include <cstdio>
#include <string>
#include <vector>

namespace {

using pelk::Json;
using vandrel::GameClient, vandrel::ServerEvents;

constexpr const char* help =
    "network_test [SERVER [USERID SECRET]]\n"
    "\n"
    "Logs in, with a new account where none is given, and asks for the friends. SERVER is that of this\n"
    "machine by default.\n";

void logEverything() {
    quarlo::LogSettings& log = quarlo::config().log;
    log.loggers[vandrel::SIOConnection::kClassName].level = quarlo::LogLevel::debug;
    log.loggers[GameClient::kClassName].level = quarlo::LogLevel::debug;
    quarlo::logging().initConfig();
}

void logIn(GameClient& client, const Json& account) {
    client.login(pelk::readText(account, "userid").value_or(""),
                 pelk::readText(account, "secret").value_or(""), {});
}

void answer(GameClient& client, const Json& account) {
    client.onConnect = [&client, account](bool success) {
        if (success) account.is_null() ? client.registerDevice() : logIn(client, account);
    };
    client.on(ServerEvents::CREDS, [&client](const Json& credentials) { logIn(client, credentials); });
    client.on(ServerEvents::LOGGEDIN, [&client](const Json&) { client.getFriends(); });
    client.on(ServerEvents::RELOGIN_SOCNET,
              [&client](const Json& other) { client.relogin(other["credentials"]); });
    client.on(ServerEvents::ERROR, [&client](const Json& error) {
        if (error["type"] == "InvalidCreds" || error["type"] == "InvalidLoginData") client.registerDevice();
    });
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.size() == 2 || words.size() > 3 || (!words.empty() && words.front().starts_with('-'))) {
        std::fputs(help, stderr);
        return 2;
    }
    pelk::Platform platform;
    pelk::Window window({.title = "Network test", .size = {320, 480}});
    const quarlo::Framework framework;
    logEverything();
    quarlo::config().game.server.url = words.empty() ? vandrel::SIOConnection::URL : words.front();
    GameClient client;
    answer(client, words.size() == 3 ? Json{{"userid", words[1]}, {"secret", words[2]}} : Json());
    client.connect();
    return window.run() ? 0 : 1;
}
