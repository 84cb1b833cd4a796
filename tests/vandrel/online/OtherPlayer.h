#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/base/textOf.h"
#include "vandrel/game/online/SIOConnection.h"

#include <map>
#include <string>

namespace vandrel {

/// Somebody else's game, as far as the server can tell: it says what a test lets it say. The frames of the
/// test keep it alive.
class OtherPlayer {
public:
    OtherPlayer(const std::string& url, const std::string& device) : _socket(url, 10) {
        _socket.connect();
        for (const char* event :
             {"credentials", "loggedIn", "error", "openedChat", "chatMessage", "chatMessages", "clubCreated",
              "clubJoined", "clubLeft", "clubsData", "groupChatJoined", "groupChatMessage",
              "notificationPosted", "sentChatMessage", "userDetails"}) {
            _socket.on(event, [this, event](pelk::Json value) {
                if (std::string(event) == "credentials") {
                    userId = value["userid"];
                    say("login", value);
                }
                heard[event] = std::move(value);
            });
        }
        say("register", {{"deviceid", device}, {"platform", "desktop"}});
    }

    void say(const std::string& call, const pelk::Json& payload) {
        heard.erase("error");
        _socket.emit(call, quarlo::jsonText(payload));
    }
    [[nodiscard]] bool hasHeard(const std::string& event) const { return heard.contains(event); }

    std::string userId;
    std::map<std::string, pelk::Json> heard;  ///< the last of each kind

private:
    SIOConnection _socket;
    quarlo::GameLoop _pump{[this](double) { _socket.pump(); }};
};

}  // namespace vandrel
