#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/people/FriendRecord.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// Asks the server who other players are. Make it a member: with it end the questions that are still open.
class PlayerLookup {
public:
    using Records = std::map<std::string, FriendRecord>;
    using Hear = std::function<void(const Records& found)>;

    PlayerLookup();

    /// Any number of players. They come page by page, and `hear` is called for each page, also when the
    /// server knows nobody of it or can't be reached.
    void find(const std::vector<std::string>& userIds, const Hear& hear);
    /// Until the last page has come; no longer while that one is heard.
    [[nodiscard]] bool isBusy() const { return !_pages.empty(); }

private:
    struct Page {
        std::vector<std::string> userIds;
        Hear hear;
    };

    void ask();
    void hearStates(const pelk::Json& states);
    void turnPage();

    ServerListener _server;
    std::deque<Page> _pages;            ///< the first is the one asked for
    std::vector<std::string> _missing;  ///< those of it who have not come yet
    Records _found;
    quarlo::GameLoop _patience;
};

}  // namespace vandrel
