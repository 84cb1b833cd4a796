#include "vandrel/game/friends/Conversation.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/readableText.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

namespace vandrel {
namespace {

using Change = ChangedConversation::Change;

/// In bytes. The game's own players can't write half as much, and a bubble doesn't hold more.
constexpr std::size_t longestMessage = 200;

ChatMessage readChatMessage(const pelk::Json& record) {
    // Friends' chats name the sender "senderid", those of clubs "userid"; either may hold a record with the
    // text.
    const auto sender = pelk::readText(record, "senderid");
    const pelk::Json* inner = pelk::findMember(record, "message");
    const auto text = pelk::readText(inner && inner->is_object() ? *inner : record, "message");
    ChatMessage message{.userId = sender ? *sender : pelk::readText(record, "userid").value_or(""),
                        .text = readableText(text.value_or(""), longestMessage),
                        .time = pelk::readNumber(record, "date_ts").value_or(0)};
    if (const pelk::Json* data = pelk::findMember(record, "data"))
        message.invitation = readClubInvitation(*data);
    // Nobody invites in somebody else's name.
    const bool isForged = message.invitation && !message.userId.empty() &&
                          !message.invitation->inviterId.empty() &&
                          message.invitation->inviterId != message.userId;
    if (isForged) message.invitation.reset();
    return message;
}

/// Whether the server's message is one that stands here already.
bool isThis(const ChatMessage& known, const ChatMessage& message) {
    if (known.userId != message.userId) return false;
    if (!known.isTimedHere) return known.time == message.time;
    return known.text == message.text && std::abs(known.time - message.time) < clocksDiffer;
}

}  // namespace

ChatPage readChatPage(const pelk::Json& records) {
    ChatPage page{.length = records.size()};
    for (const pelk::Json& record : records) page.messages.push_back(readChatMessage(record));
    if (!page.messages.empty()) {
        page.end = page.messages.front().time;
        page.begin = page.messages.back().time;
    }
    std::erase_if(page.messages, [](const ChatMessage& message) { return message.text.empty(); });
    return page;
}

void Conversation::setElements(ChatPage page) {
    // Whoever reads what was said long ago stays there when the line was broken for a moment.
    if (!_askedAt && hasOnTop(page)) {
        std::ranges::move(page.messages, _messages.begin());  // with the server's times
        return;
    }
    _hasReachedEndOfHistory = page.length == 0;
    _begin = page.begin;
    dropPage();
    _messages.assign(std::make_move_iterator(page.messages.begin()),
                     std::make_move_iterator(page.messages.end()));
    quarlo::events().fire(ChangedConversation{*this, Change::begun});
}

bool Conversation::hasOnTop(const ChatPage& page) const {
    const auto& newest = page.messages;
    return !newest.empty() && newest.size() <= _messages.size() &&
           std::equal(newest.begin(), newest.end(), _messages.begin(),
                      [](const auto& message, const auto& known) { return isThis(known, message); });
}

void Conversation::addMessage(ChatMessage message) {
    _messages.push_front(std::move(message));
    _hasReachedEndOfHistory = false;
    quarlo::events().fire(ChangedConversation{*this, Change::said});
}

void Conversation::hear(ChatMessage message) {
    // Every message of a chat has a time of its own.
    const auto isSame = [&](const ChatMessage& known) {
        return known.userId == message.userId && known.time == message.time;
    };
    if (message.time > 0 && std::ranges::any_of(_messages, isSame)) return;
    addMessage(std::move(message));
}

std::optional<ChatMessage> Conversation::takeBack(const std::string& userId) {
    const auto last = std::ranges::find(_messages, userId, &ChatMessage::userId);
    if (last == _messages.end()) return {};
    ChatMessage message = std::move(*last);
    _messages.erase(last);
    quarlo::events().fire(ChangedConversation{*this, Change::said});
    return message;
}

void Conversation::extend(ChatPage page) {
    // The newest page comes once more when it has been read, maybe just before the one that was asked for.
    // Its dates are the server's, so that they don't tell what is here already.
    // One that was asked for twice comes twice.
    const bool isHere = page.length > 0 && page.end > _begin;
    if (!_askedAt || isHere) return;
    if (page.length == 0) _hasReachedEndOfHistory = true;
    dropPage();
    const std::size_t before = _messages.size();
    for (ChatMessage& message : page.messages) {
        if (!isKnown(message)) _messages.push_back(std::move(message));
    }
    if (page.length > 0) _begin = page.begin;
    if (_messages.size() > before) quarlo::events().fire(ChangedConversation{*this, Change::extended});
}

bool Conversation::isKnown(const ChatMessage& message) const {
    return std::ranges::any_of(_messages, [&](const ChatMessage& said) { return isThis(said, message); });
}

void Conversation::dropPage() {
    if (std::exchange(_askedAt, std::nullopt)) FriendManager::getSpinner().hide();
}

bool Conversation::lacks(const ChatPage& page) const {
    return page.end > _begin &&
           !std::ranges::all_of(page.messages, [&](const ChatMessage& message) { return isKnown(message); });
}

bool Conversation::isTurningPage() const { return _askedAt && gameClock().getTime() - *_askedAt < patience; }

std::optional<double> Conversation::turnPage() {
    if (_hasReachedEndOfHistory || isTurningPage()) return {};
    _askedAt = gameClock().getTime();
    FriendManager::getSpinner().show();
    return _begin;
}

}  // namespace vandrel
