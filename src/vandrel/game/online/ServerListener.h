#pragma once

#include "pelk/base/Json.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

class GameClient;

/// Hears the game server for somebody who may end before the game does, such as a screen. Make it a member:
/// with it ends what it hears.
class ServerListener {
public:
    using Hear = std::function<void(const pelk::Json& payload)>;

    ServerListener() = default;
    ServerListener(const ServerListener&) = delete;
    ServerListener& operator=(const ServerListener&) = delete;

    /// `event`: one of `ServerEvents`. Only payloads that fit its schema arrive.
    void on(const std::string& event, Hear hear);
    void on(GameClient& client, const std::string& event, Hear hear);
    /// Hears nothing more, until somebody calls `on` again.
    void stop() { _hearing.clear(); }

private:
    std::vector<std::shared_ptr<Hear>> _hearing;  ///< the client itself only looks
};

}  // namespace vandrel
