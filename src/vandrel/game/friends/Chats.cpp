#include "vandrel/game/friends/Chats.h"

#include "quarlo/audio/AudioService.h"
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
    _server.on(E::OPENED_CHAT, [this](const Json& page) { hearOpened(page); });
    _server.on(E::CHAT_MESSAGES, [this](const Json& page) { hearMessages(page); });
    _server.on(E::CHAT_MESSAGE, [this](const Json& message) { hearMessage(message); });
    _server.on(E::SENT_CHAT_MESSAGE, [this](const Json& answer) { hearSent(idIn(answer)); });
    _server.on(E::ERROR, [this](const Json& error) {
        if (pelk::readText(error, "call") == "sendChatMessage") hearRefused();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) { hearLogin(); });
}

void Chats::hearLogin() {
    // Whether messages that were on their way have arrived is seen in the chat's newest page.
    for (const Sent& sent : std::exchange(_sent, {})) {
        if (!sent.isInvitation) keepUnsent(_friends[sent.chatId], {sent.text, sent.time});
    }
    _isBack = true;
    refresh();
    if (_partner) begin();
}

/// Asks for the chats in which something still waits to be sent. One with news is left alone, since they
/// would count as read: they bring the player there anyway.
void Chats::catchUp() {
    for (const std::string& friendId : getAwaited()) {
        if (friendId != _partner && !_unread.contains(friendId)) ask(friendId);
    }
}

std::optional<std::string> Chats::getChatId(const std::string& friendId) const {
    const auto found = std::ranges::find(_friends, friendId, [](const auto& chat) { return chat.second; });
    return found != _friends.end() ? std::optional(found->first) : std::nullopt;
}

bool Chats::isOpen(const std::string& chatId) const {
    const auto found = _friends.find(chatId);
    return _partner && found != _friends.end() && found->second == *_partner;
}

// Who has written

void Chats::refresh() {
    _readMeanwhile.clear();
    gameClient().getChats();
}

/// Asks for the list of chats, which tells whose each one is: once, also when several strangers write at the
/// same time.
void Chats::askWhoIsWho() {
    const double now = gameClock().getTime();
    if (_askedWhoIsWho && std::abs(now - *_askedWhoIsWho) < Conversation::patience) return;
    _askedWhoIsWho = now;
    refresh();
}

void Chats::hearChats(const Json& chats) {
    _askedWhoIsWho.reset();
    const auto before = _unread;
    for (const Json& chat : chats["list"]) {
        const std::string friendId = chat["receiverid"];
        _friends[idIn(chat)] = friendId;
        const int count = pelk::readInt(chat, "unread_count_messages").value_or(0);
        const bool isRead = count <= 0 || _partner == friendId || _readMeanwhile.contains(friendId);
        if (isRead) {
            _unread.erase(friendId);
        } else {
            _unread[friendId] = count;
        }
    }
    if (_unread != before) quarlo::events().fire(EVENTS::UnreadChanged);
    if (_partner && !_isBegun) ask(*_partner);
    if (std::exchange(_isBack, false)) catchUp();
}

void Chats::markUnread(const std::string& friendId) {
    if (_partner == friendId) return;
    ++_unread[friendId];
    quarlo::events().fire(EVENTS::UnreadChanged);
}

void Chats::markRead(const std::string& friendId) {
    _readMeanwhile.insert(friendId);
    if (_unread.erase(friendId) > 0) quarlo::events().fire(EVENTS::UnreadChanged);
}

// The open chat

void Chats::open(const std::string& friendId) {
    if (_partner == friendId) return;
    close();
    _partner = friendId;
    markRead(friendId);
    _conversation.begin({});
    begin();
}

void Chats::close() {
    if (!_partner) return;
    readUp();
    _readMeanwhile.insert(*_partner);
    _asking.stop();
    _partner.reset();
}

/// The server counts messages as read when they are asked for.
void Chats::readUp() {
    _reading.stop();
    if (std::exchange(_hasNewOnes, false)) ask(*_partner);
}

void Chats::begin() {
    _isBegun = _hasNewOnes = false;
    ask(*_partner);
    _asking = quarlo::GameLoop(Conversation::patience, [this](double) { ask(*_partner); });
}

void Chats::ask(const std::string& friendId) {
    const auto chatId = getChatId(friendId);
    if (!chatId) return gameClient().openChat(friendId);
    gameClient().getChatMessages(*chatId, pageLength(), gameClock().getTime() + clocksDiffer);
}

void Chats::requestHistory() {
    if (!_partner || !_isBegun) return;
    const auto before = _conversation.turnPage();
    if (before) gameClient().getChatMessages(*getChatId(*_partner), pageLength(), *before);
}

void Chats::hearOpened(const Json& page) {
    if (const auto friendId = pelk::readText(page, "receiverid")) _friends[idIn(page)] = *friendId;
    // A server that doesn't tell with whom the chat is tells it in the list of chats.
    _friends.contains(idIn(page)) ? hearMessages(page) : askWhoIsWho();
}

void Chats::hearMessages(const Json& page) {
    std::vector<ChatMessage> messages = readChatMessages(page["messages"]);
    const std::string chatId = idIn(page);
    if (!isOpen(chatId)) {
        for (const Unsent& unsent : takeUnsent(_friends[chatId], messages)) post(chatId, unsent.text);
        return;
    }
    _asking.stop();
    if (std::exchange(_isBegun, true)) return _conversation.extend(std::move(messages));
    _conversation.begin(messages);
    resume(messages);
}

void Chats::hearMessage(const Json& message) {
    const auto chat = _friends.find(idIn(message));
    ReceivedChatMessage received;
    Json record = message;
    if (chat != _friends.end()) {
        received.friendId = chat->second;
        record["senderid"] = chat->second;
        markUnread(chat->second);
    } else {
        askWhoIsWho();  // the list also marks the sender as unread
    }
    std::vector<ChatMessage> said = readChatMessages(Json::array({record}));
    if (said.empty()) return;
    received.invitation = said.front().invitation;
    if (isOpen(idIn(message))) {
        // Whoever closes the game right after has read them, too.
        constexpr double secondsToRead = 2;
        _hasNewOnes = true;
        if (!_reading.isBusy()) _reading = quarlo::GameLoop(secondsToRead, [this](double) { readUp(); });
        if (said.front().time == 0) said.front().time = gameClock().getTime();
        _conversation.hear(std::move(said.front()));
    }
    quarlo::audioService().playSound("message_received");
    quarlo::events().fire(received);
}

// Sending

bool Chats::canSend() const { return _isBegun && gameClient().isLoggedIn(); }

void Chats::send(const std::string& text) { post(*getChatId(*_partner), text); }

void Chats::post(const std::string& chatId, const std::string& text) {
    _sent.push_back({chatId, text, gameClock().getTime()});
    gameClient().sendChatMessage(chatId, text);
}

bool Chats::invite(const std::string& friendId, const std::string& text, const ClubInvitation& invitation) {
    const auto chatId = getChatId(friendId);
    if (!chatId) return false;
    _sent.push_back({*chatId, text, gameClock().getTime(), true});
    gameClient().sendChatMessage(*chatId, text, recordOf(invitation));
    return true;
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

/// The server answers in the order of the messages.
void Chats::hearRefused() {
    if (_sent.empty()) return;
    const Sent refused = std::move(_sent.front());
    _sent.pop_front();
    if (refused.isInvitation) return;
    keepUnsent(_friends[refused.chatId], {refused.text});
    if (isOpen(refused.chatId))
        quarlo::events().fire(ChangedConversation{_conversation, ChangedConversation::Change::said});
}

}  // namespace vandrel
