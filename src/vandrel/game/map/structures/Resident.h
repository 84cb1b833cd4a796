#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

class PortraitBubble;
class Structure;

/// Who lives in a structure: a friend, or the mayor in the mayor's house. A sign over it shows the face.
class Resident {
public:
    explicit Resident(Structure& home) : _home(home) {}

    /// Nobody moves in while somebody lives there. `friendData` is the friend's player record; without it the
    /// friend is looked up.
    void setFriend(std::optional<std::string> friendId, std::optional<FriendRecord> friendData = {});
    [[nodiscard]] const std::optional<std::string>& getFriend() const { return _friendId; }
    [[nodiscard]] const std::optional<FriendRecord>& getFriendData() const { return _friendData; }

    // The sign

    /// Not before the home is on the map: while a city loads, the player whose name the sign shows isn't
    /// there yet.
    void showSign();
    void endSign();

private:
    [[nodiscard]] bool isMayor() const;

    Structure& _home;
    std::optional<std::string> _friendId;
    std::optional<FriendRecord> _friendData;
    std::shared_ptr<PortraitBubble> _bubble;
};

}  // namespace vandrel
