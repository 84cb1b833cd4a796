#pragma once

#include <functional>
#include <string>

namespace pelk {

/// Notices that reach a player who is not in the game.
class Notifications {
public:
    virtual ~Notifications() = default;

    virtual void notify(const std::string& text, double inSeconds) = 0;
    virtual void cancelAll() = 0;
    virtual void badge(int count) = 0;
    /// The token under which the server reaches this device; empty where there is none.
    virtual void registerForPush(const std::string& sender,
                                 std::function<void(const std::string& token)> done) = 0;
};

}  // namespace pelk
