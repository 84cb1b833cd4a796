#include "vandrel/game/friends/Chats.h"

#include "quarlo/audio/AudioService.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

constexpr std::size_t mostEarly = 20;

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
        if (pelk::readText(error, "call") == ServerCalls::CALL::SEND_CHAT_MESSAGE) hearRefused();
    });
    _server.on(E::LOGGEDIN, [this](const Json& answer) { hearLogin(answer["userData"]["userid"]); });
    quarlo::events().addEventHandler(*this, {CameOnline::name});
}

void Chats::hearLogin(const std::string& userId) {
    // An invitation that the server may not have is sent again: at worst its words stand there twice.
    for (const Letter& letter : std::exchange(_sent, {})) {
        if (letter.invitation) {
            _guests.push_back({letter.friendId, letter.text, *letter.invitation});
        } else {
            _doubtful.push_back(letter);
        }
    }
    // The server tells the chats anew: another account has its own, also with the same friends, and a server
    // that was set back to a copy doesn't know the latest.
    _friends.clear();
    if (std::exchange(_userId, userId) != userId) {
        _doubtful.clear();
        _unread.clear();
        _early.clear();
        _guests.clear();
        _conversation.setElements({});
    }
    if (isGuesting()) refresh();  // at home `CameOnline` follows
    if (_partner) begin();
}

/// What was written while the game slept.
void Chats::handleEvent(const quarlo::Event& /*event*/) { refresh(); }

std::optional<std::string> Chats::getChatId(const std::string& friendId) const {
    const auto found = std::ranges::find(_friends, friendId, [](const auto& chat) { return chat.second; });
    return found != _friends.end() ? std::optional(found->first) : std::nullopt;
}

bool Chats::isChatOpen(const std::string& chatId) const {
    const auto found = _friends.find(chatId);
    return _partner && found != _friends.end() && found->second == *_partner;
}

// Who has written

void Chats::refresh() {
    _readMeanwhile.clear();
    gameClient().getChats();
}

void Chats::hearChats(const Json& chats) {
    bool isAnyUnread = false;
    for (const Json& chat : chats["list"]) {
        const std::string friendId = chat["receiverid"];
        _friends[idIn(chat)] = friendId;
        const Json* count = pelk::findMember(chat, "unread_count_messages");
        if (!count || *count == false || _partner == friendId || _readMeanwhile.contains(friendId)) continue;
        _unread.insert(friendId);
        isAnyUnread = true;
    }
    if (isAnyUnread) quarlo::events().fire(FoundUnreadChats());
    inviteGuests();
    // The last connection may have ended before their chats were open. Only now, when it is known who has
    // written: to the server whatever stands in an open chat is read.
    for (const Guest& guest : _guests) gameClient().openChat(guest.friendId);
    for (const Json& message : std::exchange(_early, {})) {
        if (_friends.contains(idIn(message))) hearMessage(message);
    }
    if (_partner && !_isBegun) ask();
}

bool Chats::hasFriendWritten() const {
    return std::ranges::any_of(
        _unread, [](const std::string& userId) { return friendManager().getFriend(userId) != nullptr; });
}

// The open chat

void Chats::open(const std::string& friendId) {
    if (_partner == friendId) return;
    close();
    _partner = friendId;
    _readMeanwhile.insert(friendId);
    _unread.erase(friendId);
    _conversation.setElements({});
    begin();
}

void Chats::close() {
    if (!_partner) return;
    readUp();
    _readMeanwhile.insert(*_partner);
    _asking.stop();
    _conversation.dropPage();
    _partner.reset();
    quarlo::events().fire(ClosedChat());
}

/// The server counts messages as read when they are asked for.
void Chats::readUp() {
    _reading.stop();
    if (std::exchange(_hasNewOnes, false)) ask();
}

void Chats::begin() {
    _isBegun = _hasNewOnes = false;
    ask();
    _asking = quarlo::GameLoop(Conversation::patience, [this](double) { ask(); });
}

void Chats::ask() {
    const auto chatId = getChatId(*_partner);
    if (!chatId) return gameClient().openChat(*_partner);
    // The newest message may have come a moment after what this device's clock shows.
    gameClient().getChatMessages(*chatId, pageLength(), gameClock().getTime() + clocksDiffer);
}

void Chats::requestHistory() {
    if (!_partner || !_isBegun) return;
    const auto before = _conversation.turnPage();
    if (before) gameClient().getChatMessages(*getChatId(*_partner), pageLength(), *before);
}

void Chats::hearOpened(const Json& page) {
    if (const auto friendId = pelk::readText(page, "receiverid")) _friends[idIn(page)] = *friendId;
    inviteGuests();
    // A server that doesn't tell with whom the chat is tells it in the list of chats.
    _friends.contains(idIn(page)) ? hearMessages(page) : refresh();
}

void Chats::hearMessages(const Json& page) {
    if (!isChatOpen(idIn(page))) return;
    _asking.stop();
    const ChatPage messages = readChatPage(page["messages"]);
    // Whoever leaves while an older page is on its way, and comes back, gets that one first.
    const bool isNewest = !std::exchange(_isBegun, true) || _conversation.lacks(messages);
    isNewest ? beginWith(messages) : _conversation.extend(messages);
    if (messages.isBlank()) requestHistory();
}

void Chats::beginWith(const ChatPage& messages) {
    // What is said while the server reads the page may come before it.
    std::vector<ChatMessage> later;
    for (const ChatMessage& said : _conversation.getMessages()) {
        const bool isNewer = messages.length == 0 || said.time > messages.end;
        if (isNewer && !said.isTimedHere) later.push_back(said);
    }
    _conversation.setElements(messages);
    std::ranges::reverse(later);
    for (ChatMessage& said : later) _conversation.hear(std::move(said));
    std::vector<Sent> doubtful;
    std::erase_if(_doubtful, [&](const Letter& letter) {
        if (letter.friendId != _partner) return false;
        doubtful.push_back(letter);
        return true;
    });
    giveBackMissing(doubtful, messages, pageLength());
}

void Chats::hearMessage(const Json& message) {
    const auto chat = _friends.find(idIn(message));
    if (chat == _friends.end()) {
        // The list of chats tells who has just begun one. An answer may be lost, so each message asks again.
        if (_early.size() == mostEarly) return;
        _early.push_back(message);
        return refresh();
    }
    ReceivedChatMessage received{.friendId = chat->second};
    Json record = message;
    record["senderid"] = received.friendId;
    std::vector<ChatMessage> said = readChatPage(Json::array({record})).messages;
    if (said.empty()) return;
    received.invitation = said.front().invitation;
    if (isChatOpen(idIn(message))) {
        // Whoever closes the game right after has read them, too.
        constexpr double secondsToRead = 2;
        _hasNewOnes = true;
        if (!_reading.isBusy()) _reading = quarlo::GameLoop(secondsToRead, [this](double) { readUp(); });
        said.front().isTimedHere = said.front().time == 0;
        if (said.front().isTimedHere) said.front().time = gameClock().getTime();
        _conversation.hear(std::move(said.front()));
    } else {
        _unread.insert(received.friendId);
    }
    ring();
    quarlo::events().fire(received);
}

/// What comes together rings once.
void Chats::ring() {
    constexpr double quiet = 3;
    const double now = gameClock().getTime();
    const double silence = now - _rangAt;
    if (silence >= 0 && silence < quiet) return;
    _rangAt = now;
    quarlo::audioService().playSound("message_received");
}

// Sending

bool Chats::canSend() const { return getChatId(*_partner) && gameClient().isLoggedIn(); }

void Chats::send(const std::string& text) {
    _sent.push_back({{text, gameClock().getTime()}, *_partner, {}});
    gameClient().sendChatMessage(*getChatId(*_partner), text);
}

void Chats::invite(const std::string& friendId, const std::string& text, const ClubInvitation& invitation) {
    const auto chatId = getChatId(friendId);
    if (!chatId) {
        _guests.push_back({friendId, text, invitation});
        return gameClient().openChat(friendId);
    }
    _sent.push_back({{text, gameClock().getTime()}, friendId, invitation});
    gameClient().sendChatMessage(*chatId, text, recordOf(invitation));
}

void Chats::inviteGuests() {
    for (Guest& guest : std::exchange(_guests, {})) {
        if (getChatId(guest.friendId)) {
            invite(guest.friendId, guest.text, guest.invitation);
        } else {
            _guests.push_back(std::move(guest));
        }
    }
}

void Chats::hearSent(const std::string& chatId) {
    const auto chat = _friends.find(chatId);
    if (chat == _friends.end()) return;
    const auto oldest = std::ranges::find(_sent, chat->second, &Letter::friendId);
    if (oldest == _sent.end()) return;
    const std::string text = std::move(oldest->text);
    _sent.erase(oldest);
    if (!isChatOpen(chatId)) return;
    _conversation.addMessage({.userId = credentials().getUserId(),
                              .text = text,
                              .time = gameClock().getTime(),
                              .isTimedHere = true});
    quarlo::audioService().playSound("message_sent");
}

/// The server answers in the order of the messages.
void Chats::hearRefused() {
    if (_sent.empty()) return;
    const Letter refused = std::move(_sent.front());
    _sent.pop_front();
    if (refused.invitation) return;
    refused.friendId == _partner ? giveBack(refused.text) : _doubtful.push_back(refused);
}

}  // namespace vandrel
