#pragma once

#include "vandrel/game/online/Schema.h"

#include <map>
#include <string>

namespace vandrel {

/// What the game server says. Each event brings one object, which has to fit its schema.
struct ServerEvents {
    // The account
    static constexpr const char* CREDS = "credentials";
    static constexpr const char* LOGGEDIN = "loggedIn";
    static constexpr const char* LOGGEDIN_OTHER_DEVICE = "loggedInOtherDevice";
    static constexpr const char* LOGGEDOUT = "loggedOut";
    static constexpr const char* ERROR = "error";
    static constexpr const char* CONNECTED_SOCNET = "connectedSocnet";
    static constexpr const char* RELOGIN_SOCNET = "reloginSocnet";
    static constexpr const char* SOC_FRIENDS_REPORTED = "socFriendsReported";

    // The city
    static constexpr const char* STATE = "state";
    static constexpr const char* STATE_PUSHED = "statePushed";
    static constexpr const char* SERVER_TIMESTAMP = "currentTime";

    // Rewards
    static constexpr const char* REDEEM_CODE = "codeRedeemed";
    static constexpr const char* IAP_VERIFIED = "iapVerified";
    static constexpr const char* SCORES = "scores";
    static constexpr const char* SCORE_UPDATED = "scoreUpdated";

    // Other players
    static constexpr const char* FRIENDS = "friends";
    static constexpr const char* FRIEND_ADDED = "friendAdded";
    static constexpr const char* FRIEND_REMOVED = "friendRemoved";
    static constexpr const char* FRIEND_STATE = "friendState";
    static constexpr const char* PLAYER_STATES = "playersStates";
    static constexpr const char* RANDOM_PLAYERS = "randomPlayers";
    static constexpr const char* RND_PLAYERS = "rndPlayers";

    // Messages
    static constexpr const char* SHOW_MESSAGE = "showMessage";
    static constexpr const char* NOTIFICATIONS = "notifications";
    static constexpr const char* NOTIFICATIONS_DISMISSED = "notificationsDismissed";
    static constexpr const char* NOTIFICATION_POSTED = "notificationPosted";
    static constexpr const char* CHATS = "chats";
    static constexpr const char* OPENED_CHAT = "openedChat";
    static constexpr const char* CHAT_MESSAGES = "chatMessages";
    static constexpr const char* CHAT_MESSAGE = "chatMessage";
    static constexpr const char* SENT_CHAT_MESSAGE = "sentChatMessage";

    // Clubs
    static constexpr const char* CLUB_CREATED = "clubCreated";
    static constexpr const char* CLUB_JOINED = "clubJoined";
    static constexpr const char* CLUB_LEFT = "clubLeft";
    static constexpr const char* CLUB_DATA_SET = "clubDataSet";
    static constexpr const char* CLUBS_DATA = "clubsData";
    static constexpr const char* USER_DETAILS = "userDetails";
    static constexpr const char* GROUP_CHAT_JOINED = "groupChatJoined";
    static constexpr const char* GROUP_CHAT_LEFT = "groupChatLeft";
    static constexpr const char* GROUP_CHAT_MESSAGE = "groupChatMessage";
    static constexpr const char* GROUP_CHAT_HISTORY = "groupChatHistory";

    // Calls whose names the server keeps for events, too. Nobody hears them.
    static constexpr const char* GET_RANDOM_PLAYERS = "getRandomPlayers";
    static constexpr const char* REPORT_INTEREST = "reportInterest";

    /// What each event must bring, by the event's name.
    [[nodiscard]] static const std::map<std::string, Schema>& schemas();
};

}  // namespace vandrel
