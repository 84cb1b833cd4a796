#pragma once

#include "quarlo/serialization/Saved.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/people/FriendRecord.h"
#include "vandrel/game/player/people/PlayerLookup.h"

#include <map>
#include <set>
#include <string>

namespace vandrel {

/// The player's friends as the server last told of them, so that names and pictures are there at once.
class FriendManager : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.FriendManager";
    static constexpr const char* FRIENDS_REFRESH = "friends_refresh";  ///< there may be others, or new faces
    static constexpr const char* DEFAULT_AVATAR = "ui/main_screen/user/avatar_icon.png";

    FriendManager();

    /// By user id, with those of a visited city.
    using Friends = std::map<std::string, FriendRecord>;
    [[nodiscard]] Friends getFriends() const;
    /// Look only: the next answer of the server may replace it. nullptr for a stranger.
    [[nodiscard]] const FriendRecord* getFriend(const std::string& userId) const;

    /// Asks the server who they are and what became of them; FRIENDS_REFRESH tells when they are here, unless
    /// there are none. Without a connection nothing changes.
    void refreshFriends();
    /// Meanwhile screens show a spinner.
    [[nodiscard]] bool isRefreshing() const { return _isAsking || _lookup.isBusy(); }

    /// In a friend's city: its mayor and the mayor's own friends, from the mayor's record.
    void setGuestFriendManager(const std::string& userId, const pelk::Json& playerRecord);
    /// At home: the player's own alone.
    void setGuestFriendManager();

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void hearFriends(const pelk::Json& answer);
    void hearRecords(const Friends& records);

    Friends _friends, _extraFriends;
    std::set<std::string> _listed;  ///< by the server's last list
    bool _isAsking = false;
    ServerListener _server;
    PlayerLookup _lookup;
};

}  // namespace vandrel
