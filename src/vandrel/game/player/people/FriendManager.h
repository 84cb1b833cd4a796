#pragma once

#include "quarlo/serialization/Saved.h"
#include "vandrel/game/base/Screens.h"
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
    static constexpr const char* FRIENDS_REFRESH = "friends_refresh";
    /// The server has named the friends, and nobody waits for more about them.
    static constexpr const char* FRIENDS_LISTED = "friends_listed";
    /// Of a saved game: what tells about its player.
    static constexpr const char* PLAYERDATA_FILTER_PATH = "gameController.player";
    static constexpr const char* DEFAULT_AVATAR = "ui/main_screen/user/avatar_icon.png";

    FriendManager();

    using Friends = std::map<std::string, FriendRecord>;  ///< by user id
    /// Friends have come, gone or changed.
    struct Refreshed {
        static constexpr const char* name = FRIENDS_REFRESH;
        Friends friends;
    };
    /// During a visit the mayor of that city and the mayor's friends are among them. Whom both know is as the
    /// mayor knows them.
    [[nodiscard]] Friends getFriends() const;
    /// Also during a visit only the player's own.
    [[nodiscard]] const Friends& getOwnFriends() const { return _friends; }
    /// Those on the server's last list, by user id. Nobody before it has come.
    [[nodiscard]] const std::set<std::string>& getFriendData() const { return _listed; }
    /// Look only: the next answer of the server may replace it. nullptr for a stranger.
    [[nodiscard]] const FriendRecord* getFriend(const std::string& userId) const;

    // What a record shows of somebody. Who is on the network is known as there.
    [[nodiscard]] static std::string retrieveName(const SocialInfo* network, const FriendRecord& record);
    /// Empty for somebody without one; the default avatar stands in for it.
    [[nodiscard]] static std::string retrieveImage(const SocialInfo* network, const FriendRecord& record);
    [[nodiscard]] static std::string getDefaultAvatar() { return DEFAULT_AVATAR; }
    /// What the friend wears, or the player, who is "mayor". Nothing for a stranger.
    [[nodiscard]] AvatarConfig getAvatarParts(const std::string& userId) const;

    /// Asks the server for the list of friends and their records. FRIENDS_REFRESH is fired when they have
    /// come, but not for an empty list. Until then the spinner turns. Does nothing without a connection.
    void refreshFriends();
    /// Likewise, when the player has not asked for them: no spinner turns.
    void refreshQuietly();
    /// Ends a refresh whose list has not come yet: FRIENDS_REFRESH won't follow.
    void dropRefresh();
    /// The one that shows that friends are asked for; others may use it for a similar wait.
    [[nodiscard]] static const Spinner& getSpinner() { return screens().spinner; }

    /// Begins a visit: adds the city's mayor and the mayor's own friends, as the mayor's record tells them.
    void setGuestFriendManager(const std::string& userId, const pelk::Json& playerRecord);
    /// Ends a visit: only the player's own friends are left.
    void setGuestFriendManager();

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void hearFriends(const pelk::Json& answer);
    void hearRecords(const Friends& records);
    void stopSpinner();
    void chooseRemembered();

    Friends _friends, _extraFriends;
    std::set<std::string> _remembered;  ///< the friends whose records are saved
    std::set<std::string> _listed;      ///< the friends on the server's last list
    bool _isAsking = false;             ///< until the list has come
    bool _isSpinning = false;           ///< until the friends that the player waits for have come
    ServerListener _server;
    PlayerLookup _lookup;
};

}  // namespace vandrel
