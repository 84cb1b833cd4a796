#pragma once

#include "vandrel/game/online/Schema.h"

#include <map>
#include <string>

namespace vandrel {

/// What the server can be asked. Each call takes one object.
struct ServerCalls {
    struct CALL {
        // The account
        static constexpr const char* REGISTER = "register";
        static constexpr const char* LOGIN = "login";
        static constexpr const char* LOGOUT = "logout";
        static constexpr const char* CONNECT_SOCNET = "connectSocnet";
        static constexpr const char* REPORT_SOC_FRIENDS = "reportSocFriends";
        static constexpr const char* REPORT_INTEREST = "reportInterest";
        static constexpr const char* REGISTER_REMOTE_NOTIFICATION = "registerRemoteNotification";

        // The city
        static constexpr const char* PUSH_STATE = "pushState";
        static constexpr const char* PULL_STATE = "pullState";
        static constexpr const char* SERVER_TIMESTAMP = "getCurrentTime";

        // Rewards
        static constexpr const char* REDEEM_CODE = "redeemCode";
        static constexpr const char* IAP = "iap";
        static constexpr const char* SET_SCORE = "setScore";
        static constexpr const char* GET_SCORES = "getScores";

        // Other players
        static constexpr const char* GET_FRIENDS = "getFriends";
        static constexpr const char* ADD_FRIEND = "addFriend";
        static constexpr const char* REMOVE_FRIEND = "removeFriend";
        static constexpr const char* GET_FRIEND_STATE = "getFriendState";
        static constexpr const char* GET_PLAYER_STATES = "getPlayersStates";
        static constexpr const char* GET_RANDOM_PLAYERS = "getRandomPlayers";
        static constexpr const char* GET_RND_PLAYERS = "getRndPlayers";

        // Messages
        static constexpr const char* GET_NOTIFICATIONS = "getNotifications";
        static constexpr const char* POST_NOTIFICATION = "postNotification";
        static constexpr const char* DISMISS_NOTIFICATIONS = "dismissNotifications";
        static constexpr const char* GET_CHATS = "getChats";
        static constexpr const char* OPEN_CHAT = "openChat";
        static constexpr const char* GET_CHAT_MESSAGES = "getChatMessages";
        static constexpr const char* SEND_CHAT_MESSAGE = "sendChatMessage";
        static constexpr const char* SEND_PUSH = "sendPush";
        static constexpr const char* SEND_PUSH_V1 = "sendPushv1";

        // Clubs
        static constexpr const char* CREATE_CLUB = "createClub";
        static constexpr const char* JOIN_CLUB = "joinClub";
        static constexpr const char* LEAVE_CLUB = "leaveClub";
        static constexpr const char* SET_CLUB_DATA = "setClubData";
        static constexpr const char* GET_CLUBS_DATA = "getClubsData";
        static constexpr const char* GET_USER_DETAILS = "getUserDetails";
        static constexpr const char* JOIN_GROUP_CHAT = "joinGroupChat";
        static constexpr const char* LEAVE_GROUP_CHAT = "leaveGroupChat";
        static constexpr const char* POST_GROUP_CHAT = "postGroupChat";
        static constexpr const char* GET_GROUP_CHAT_HISTORY = "getGroupChatHistory";
    };

    /// Of the calls that are not sent unless they fit, by the call's name.
    [[nodiscard]] static const std::map<std::string, Schema>& schemas();
};

}  // namespace vandrel
