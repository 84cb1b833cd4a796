#include "vandrel/game/friends/Conversation.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/readableText.h"

#include <iterator>
#include <utility>

namespace vandrel {
namespace {

using Change = ChangedConversation::Change;

/// In bytes. The game's own players can't write half as much, and a bubble doesn't hold more.
constexpr std::size_t longestMessage = 200;

}  // namespace

ChatMessage readChatMessage(const pelk::Json& record, const char* sender) {
    return {.userId = pelk::readText(record, sender).value_or(""),
            .text = readableText(pelk::readText(record, "message").value_or(""), longestMessage),
            .time = pelk::readNumber(record, "date_ts").value_or(0)};
}

void Conversation::begin(std::vector<ChatMessage> page) {
    _isWhole = page.empty();
    _askedAt.reset();
    _messages.assign(std::make_move_iterator(page.begin()), std::make_move_iterator(page.end()));
    quarlo::events().fire(ChangedConversation{*this, Change::begun});
}

void Conversation::add(ChatMessage message) {
    _messages.push_front(std::move(message));
    quarlo::events().fire(ChangedConversation{*this, Change::said});
}

void Conversation::extend(std::vector<ChatMessage> page) {
    if (_askedAt && page.empty()) _isWhole = true;
    _askedAt.reset();
    const std::size_t before = _messages.size();
    for (ChatMessage& message : page) {
        // A page that was asked for twice comes twice, and its messages are here already.
        if (_messages.empty() || message.time < _messages.back().time)
            _messages.push_back(std::move(message));
    }
    if (_messages.size() > before) quarlo::events().fire(ChangedConversation{*this, Change::extended});
}

std::optional<double> Conversation::turnPage() {
    const double now = gameClock().getTime();
    if (_isWhole || _messages.empty() || (_askedAt && now - *_askedAt < patience)) return {};
    _askedAt = now;
    return _messages.back().time;
}

}  // namespace vandrel
