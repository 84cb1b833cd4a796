#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/base/WalkedList.h"
#include "vandrel/game/online/SIOConnection.h"
#include "vandrel/game/online/ServerListener.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// The game's only way to its server: what it can ask, and who hears the answers.
///
/// Nobody waits for an answer. Each is an event of its own, one of `ServerEvents`; here it stands behind its
/// call. What is asked without a connection is lost.
class GameClient {
public:
    static constexpr const char* kClassName = "quarlo.network.GameClient";
    /// Of a club's chat, asked for at a time.
    static constexpr int MESSAGE_COUNT_TO_GET = 15;
    /// What a friend's phone tells.
    enum class PUSH_TYPES { CHAT_MESSAGE = 1, ADD_FRIEND, INVITE_TO_CLUB };

    GameClient();

    /// Hears every such event whose payload fits its schema, for as long as the game lives. Who may end
    /// before has a `ServerListener`.
    void on(const std::string& event, ServerListener::Hear hear) {
        _always.on(*this, event, std::move(hear));
    }

    // The connection. Who keeps it up is the `LoginController`.

    /// false when there is one already. `onConnect` hears what becomes of it.
    bool connect();
    void disconnect();
    [[nodiscard]] bool isOffline() const { return !_socket.isConnected(); }
    [[nodiscard]] bool isLoggedIn() const { return _isLoggedIn; }
    /// How many bytes have come of the answer that is still on its way; 0 between two of them.
    [[nodiscard]] std::size_t countArriving() const { return _socket.countArriving(); }
    /// Also hears of a lost connection that did not come back.
    std::function<void(bool success)> onConnect;
    /// Nothing that needs a login may be said from here to the next one: it would go ahead of it.
    std::function<void()> onDisconnect;

    // The account

    void registerDevice();  ///< CREDS
    /// LOGGEDIN; with the configuration, unless its checksum is the one given.
    void login(const std::string& userId, const std::string& secret,
               const std::optional<std::string>& configChecksum);
    /// Takes what RELOGIN_SOCNET has brought.
    void relogin(pelk::Json data);
    void logout();  ///< LOGGEDOUT
    /// CONNECTED_SOCNET, or RELOGIN_SOCNET when this person has another account already; by force that one
    /// loses them.
    enum class Force { no, yes };
    void connectSocnet(const std::string& network, const std::string& uid, const std::string& name,
                       Force force = Force::no);
    void reportSocFriends(const std::string& network, const std::vector<std::string>& uids);
    void reportInterest(const std::string& gender);
    void reportInterest(double latitude, double longitude);
    void registerRemoteNotification(const std::string& token);

    // The city

    void pushState(const std::string& save, const std::string& checksum);  ///< STATE_PUSHED
    void pullState();                                                      ///< STATE
    void getServerTimestamp();                                             ///< SERVER_TIMESTAMP

    // Rewards

    void sendRedeemCode(const std::string& code);  ///< REDEEM_CODE
    struct Purchase {
        std::string productId, transactionId, receipt, signature;
    };
    void sendInappVerificationRequest(const Purchase& purchase);  ///< IAP_VERIFIED
    void setScore(int chapter, double score);                     ///< SCORE_UPDATED
    void getScores(const std::vector<std::string>& userIds);      ///< SCORES

    // Other players

    void getFriends();                               ///< FRIENDS
    void addFriend(const std::string& userId);       ///< FRIEND_ADDED
    void removeFriend(const std::string& userId);    ///< FRIEND_REMOVED
    void getFriendState(const std::string& userId);  ///< FRIEND_STATE
    /// PLAYER_STATES, of each the part of the save that a filter like "gameController.player" names.
    void getPlayerStates(const std::vector<std::string>& userIds, const std::vector<std::string>& filter);
    struct Strangers {
        int number = 20;
        std::vector<std::string> genders;  ///< any when empty
        struct Location {
            double latitude, longitude;
        };
        std::optional<Location> near;
    };
    void getRndPlayers(const Strangers& wanted);  ///< RND_PLAYERS
    /// RANDOM_PLAYERS, wherever they live.
    void getRandomPlayers(const std::string& type, int number, const std::string& interest);

    // Messages

    void getNotifications();  ///< NOTIFICATIONS
    void postNotification(const std::string& type, const std::string& receiverId, const pelk::Json& payload);
    void dismissNotifications(const std::vector<std::string>& ids);
    void getChats();                                                                ///< CHATS
    void openChat(const std::string& receiverId);                                   ///< OPENED_CHAT
    void getChatMessages(const std::string& chatId, int count, double beforeTime);  ///< CHAT_MESSAGES
    /// SENT_CHAT_MESSAGE. `data` may hold a club's invitation.
    void sendChatMessage(const std::string& chatId, const std::string& message, const pelk::Json& data = {});
    void sendPush(const std::string& receiverId, PUSH_TYPES type);
    void sendPushv1(const std::string& receiverId, PUSH_TYPES type);

    // Clubs

    struct Billboard {
        std::string text;
        int styleIndex = 1, fontIndex = 1;
    };
    /// CLUB_CREATED. false, and nothing is sent, for a name that is too short.
    [[nodiscard]] bool createClub(const std::string& name, const std::string& description,
                                  const Billboard& billboard);
    void joinClub(const std::string& clubId);   ///< CLUB_JOINED
    void leaveClub(const std::string& clubId);  ///< CLUB_LEFT
    void setClubData(const std::string& clubId, const std::optional<std::string>& description,
                     const std::optional<Billboard>& billboard);  ///< CLUB_DATA_SET
    void getClubsData(const std::vector<std::string>& clubIds);   ///< CLUBS_DATA
    void getUserDetails(const std::string& userId);               ///< USER_DETAILS
    void joinGroupChat(const std::string& clubId);                ///< GROUP_CHAT_JOINED
    void leaveGroupChat(const std::string& chatId);               ///< GROUP_CHAT_LEFT
    void postGroupChat(const std::string& chatId, const std::string& message, const pelk::Json& data = {});
    void getGroupChatHistory(const std::string& chatId, double beforeTime);  ///< GROUP_CHAT_HISTORY

private:
    friend class ServerListener;

    void hear(const std::string& event, pelk::Json payload);
    void refuse(const std::string& call, const std::string& type, const std::string& why);
    void actOn(const std::string& event, pelk::Json& payload);
    void hearConnect(bool failed, const std::string& why);
    void hearDisconnect();
    /// Nothing is sent that does not fit the call's schema.
    void call(const std::string& name, pelk::Json payload);

    SIOConnection _socket;
    bool _isBound = false;
    std::map<std::string, WalkedList<std::weak_ptr<ServerListener::Hear>>> _listeners;
    ServerListener _always;
    bool _isLoggedIn = false;
    quarlo::GameLoop _pump;
};

[[nodiscard]] GameClient& gameClient();

}  // namespace vandrel
