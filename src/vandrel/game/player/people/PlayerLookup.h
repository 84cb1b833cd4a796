#pragma once

#include "vandrel/game/online/Patience.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/people/FriendRecord.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace vandrel {

/// Asks the server who other players are. Make it a member of whoever asks: answers that come after its
/// destruction call nobody.
class PlayerLookup {
public:
    using Records = std::map<std::string, FriendRecord>;
    using Hear = std::function<void(const Records& found)>;

    PlayerLookup();

    /// Any number of players. `hear` is called for each page of them, also when the server knows nobody on it
    /// or can't be reached.
    void find(const std::vector<std::string>& userIds, const Hear& hear);
    /// False already while `hear` is called for the last page.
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
    Patience _patience;
};

}  // namespace vandrel
