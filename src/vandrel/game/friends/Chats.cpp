#include "vandrel/game/friends/Chats.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/base/strings.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

/// The newest message may have come a moment after what this device's clock shows.
constexpr double clocksDiffer = 60;

int pageLength() { return static_cast<int>(tables().misc.initChatMessages); }
std::string idIn(const Json& answer) { return answer["chatid"].get<std::string>(); }

}  // namespace

Chats::Chats() {
    using E = ServerEvents;
    _server.on(E::CHATS, [this](const Json& chats) { hearChats(chats); });
    _server.on(E::OPENED_CHAT, [this](const Json& page) {
        // This answer doesn't say with whom the chat is, but the list of chats does.
        _friends.contains(idIn(page)) ? hearMessages(page) : askWhoIsWho();
    });
    _server.on(E::CHAT_MESSAGES, [this](const Json& page) { hearMessages(page); });
    _server.on(E::CHAT_MESSAGE, [this](const Json& message) { hearMessage(message); });
    _server.on(E::SENT_CHAT_MESSAGE, [this](const Json& answer) { hearSent(idIn(answer)); });
    _server.on(E::ERROR, [this](const Json& error) {
        if (pelk::readText(error, "call") == "sendChatMessage" && !_sent.empty()) _sent.pop_front();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) { hearLogin(); });
}

void Chats::hearLogin() {
    // Whether messages that were on their way have arrived is seen in the chat's newest page.
    _sent.clear();
    gameClient().getChats();
    if (_partner) begin();
}

std::optional<std::string> Chats::getChatId(const std::string& friendId) const {
    const auto found = std::ranges::find(_friends, friendId, [](const auto& chat) { return chat.second; });
    return found != _friends.end() ? std::optional(found->first) : std::nullopt;
}

bool Chats::isOpen(const std::string& chatId) const {
    const auto found = _friends.find(chatId);
    return _partner && found != _friends.end() && found->second == *_partner;
}

/// Asks for the list of chats, which tells whose each one is: once, also when several strangers write at the
/// same time.
void Chats::askWhoIsWho() {
    const double now = gameClock().getTime();
    if (_askedWhoIsWho && std::abs(now - *_askedWhoIsWho) < Conversation::patience) return;
    _askedWhoIsWho = now;
    gameClient().getChats();
}

void Chats::hearChats(const Json& chats) {
    _askedWhoIsWho.reset();
    for (const Json& chat : chats["list"]) {
        const std::string friendId = chat["receiverid"];
        _friends[idIn(chat)] = friendId;
        if (chat.contains("unread_count_messages") && _partner != friendId) _unread.insert(friendId);
    }
    if (!_unread.empty()) quarlo::events().fire(EVENTS::UnreadChanged);
    if (_partner && !_isBegun) ask();
}

void Chats::markUnread(const std::string& friendId) {
    if (_partner == friendId) return;
    _unread.insert(friendId);
    quarlo::events().fire(EVENTS::UnreadChanged);
}

// The open chat

void Chats::open(const std::string& friendId) {
    if (_partner == friendId) return;
    close();
    _partner = friendId;
    if (_unread.erase(friendId) > 0) quarlo::events().fire(EVENTS::UnreadChanged);
    _conversation.begin({});
    begin();
}

void Chats::close() {
    if (!_partner) return;
    if (_hasNewOnes) ask();  // the server counts messages as read when they are asked for
    _asking.stop();
    _partner.reset();
}

void Chats::begin() {
    _isBegun = _hasNewOnes = false;
    ask();
    _asking = quarlo::GameLoop(Conversation::patience, [this](double) { ask(); });
}

void Chats::ask() {
    const auto chatId = getChatId(*_partner);
    if (!chatId) return gameClient().openChat(*_partner);
    gameClient().getChatMessages(*chatId, pageLength(), gameClock().getTime() + clocksDiffer);
}

void Chats::requestHistory() {
    if (!_partner || !_isBegun) return;
    const auto before = _conversation.turnPage();
    if (before) gameClient().getChatMessages(*getChatId(*_partner), pageLength(), *before);
}

void Chats::hearMessages(const Json& page) {
    if (!isOpen(idIn(page))) return;
    _asking.stop();
    std::vector<ChatMessage> messages;
    for (const Json& message : page["messages"]) messages.push_back(readChatMessage(message, "senderid"));
    std::exchange(_isBegun, true) ? _conversation.extend(std::move(messages))
                                  : _conversation.begin(std::move(messages));
}

void Chats::hearMessage(const Json& message) {
    const auto chat = _friends.find(idIn(message));
    ReceivedChatMessage received;
    if (chat != _friends.end()) {
        received.friendId = chat->second;
        markUnread(chat->second);
    } else {
        askWhoIsWho();  // the list also marks the sender as unread
    }
    if (const Json* data = pelk::findMember(message, "data")) received.invitation = readClubInvitation(*data);
    // Nobody invites in somebody else's name.
    if (received.invitation && !received.invitation->inviterId.empty() && !received.friendId.empty() &&
        received.invitation->inviterId != received.friendId) {
        received.invitation.reset();
    }
    if (isOpen(idIn(message))) {
        _hasNewOnes = true;
        ChatMessage said = readChatMessage(message, "senderid");
        said.userId = *_partner;
        said.time = gameClock().getTime();
        _conversation.add(std::move(said));
    }
    quarlo::audioService().playSound("message_received");
    quarlo::events().fire(received);
}

// Sending

bool Chats::say(const std::string& text) {
    if (quarlo::trim(text).empty()) return true;
    const auto chatId = _partner ? getChatId(*_partner) : std::nullopt;
    if (!chatId || !gameClient().isLoggedIn()) return false;
    send(*chatId, text, {});
    return true;
}

void Chats::invite(const std::string& friendId, const std::string& text, const ClubInvitation& invitation) {
    if (const auto chatId = getChatId(friendId)) send(*chatId, text, recordOf(invitation));
}

void Chats::send(const std::string& chatId, const std::string& text, const Json& data) {
    _sent.push_back({chatId, text});
    gameClient().sendChatMessage(chatId, text, data);
}

void Chats::hearSent(const std::string& chatId) {
    const auto oldest = std::ranges::find(_sent, chatId, &Sent::chatId);
    if (oldest == _sent.end()) return;
    const std::string text = std::move(oldest->text);
    _sent.erase(oldest);
    if (!isOpen(chatId)) return;
    _conversation.add({.userId = credentials().getUserId(), .text = text, .time = gameClock().getTime()});
    quarlo::audioService().playSound("message_sent");
}

}  // namespace vandrel
