#include "vandrel/game/clubs/ClubChat.h"

#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/people/Memberships.h"

#include <set>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

/// Also asks who the writers are, so that their names and faces can stand beside what they say.
std::vector<ChatMessage> readPage(const Json& records) {
    std::vector<ChatMessage> page = readChatMessages(records);
    std::set<std::string> senders;
    for (const ChatMessage& message : page) senders.insert(message.userId);
    clubs().meet(std::move(senders));
    return page;
}

}  // namespace

ClubChat::ClubChat() {
    using E = ServerEvents;
    _server.on(E::GROUP_CHAT_JOINED, [this](const Json& answer) { hearJoined(answer); });
    _server.on(E::GROUP_CHAT_HISTORY, [this](const Json& page) { hearHistory(page); });
    _server.on(E::GROUP_CHAT_MESSAGE, [this](const Json& message) { hearMessage(message); });
    _server.on(E::ERROR, [this](const Json& error) {
        if (pelk::readText(error, "call") == "postGroupChat") hearRefused();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) {
        _chatId.reset();
        if (_clubId) join();
    });
}

void ClubChat::open(const std::string& clubId) {
    if (_clubId == clubId) return;
    close();
    _clubId = clubId;
    _conversation.begin({});
    noteRead();
    join();
}

void ClubChat::close() {
    if (_chatId) gameClient().leaveGroupChat(*_chatId);
    if (_clubId) noteRead();
    _joining.stop();
    _clubId.reset();
    _chatId.reset();
}

void ClubChat::noteRead() const {
    const auto& messages = _conversation.getMessages();
    clubs().markRead(*_clubId, messages.empty() ? 0 : messages.front().time);
}

bool ClubChat::isOver() const { return _clubId && !memberships().isInClub(*_clubId); }

void ClubChat::join() {
    gameClient().joinGroupChat(*_clubId);
    _joining =
        quarlo::GameLoop(Conversation::patience, [this](double) { gameClient().joinGroupChat(*_clubId); });
}

void ClubChat::hearJoined(const Json& answer) {
    const std::string chatId = answer["chatid"].get<std::string>();
    if (!_clubId) return gameClient().leaveGroupChat(chatId);  // the player has closed it meanwhile
    if (_chatId || answer["clubid"].get<std::string>() != *_clubId) return;
    _joining.stop();
    _chatId = chatId;
    keepLastWords();
    const std::vector<ChatMessage> page = readPage(answer["messages"]);
    _conversation.begin(page);
    noteRead();
    resume(page);
}

void ClubChat::keepLastWords() {
    // The game notices late that a line is dead.
    constexpr double mostSecondsUnnoticed = 30;
    std::vector<ChatMessage> last;
    for (const ChatMessage& message : _conversation.getMessages()) {
        if (gameClock().getTime() - message.time > mostSecondsUnnoticed) break;
        if (message.userId == credentials().getUserId()) last.insert(last.begin(), message);
    }
    for (const ChatMessage& message : last) keepUnsent(*_clubId, {message.text, message.time});
}

void ClubChat::hearMessage(const Json& message) {
    if (!_chatId) return;
    for (ChatMessage& said : readPage(Json::array({message}))) _conversation.hear(std::move(said));
    noteRead();
}

void ClubChat::hearHistory(const Json& page) {
    if (_chatId) _conversation.extend(readPage(page["messages"]));
}

void ClubChat::requestHistory() {
    const auto before = _chatId ? _conversation.turnPage() : std::nullopt;
    if (before) gameClient().getGroupChatHistory(*_chatId, *before);
}

bool ClubChat::canSend() const { return _chatId && !isOver() && gameClient().isLoggedIn(); }

void ClubChat::send(const std::string& text) {
    gameClient().postGroupChat(*_chatId, text);
    _conversation.add({.userId = credentials().getUserId(), .text = text, .time = gameClock().getTime()});
}

void ClubChat::hearRefused() {
    if (!_clubId) return;
    const auto refused = _conversation.takeBack(credentials().getUserId());
    if (refused) keepUnsent(*_clubId, {refused->text});
    clubs().refresh();  // most likely the club has ended
    quarlo::events().fire(ChangedConversation{_conversation, ChangedConversation::Change::said});
}

}  // namespace vandrel
