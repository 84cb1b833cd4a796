#include "vandrel/game/clubs/ClubChat.h"

#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/people/Memberships.h"

#include <set>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

/// Also asks who the writers are, so that their names and faces can stand beside what they say.
ChatPage readPage(const Json& records) {
    ChatPage page = readChatPage(records);
    std::set<std::string> senders;
    for (const ChatMessage& message : page.messages) senders.insert(message.userId);
    clubs().meet(std::move(senders));
    return page;
}

}  // namespace

ClubChat::ClubChat() {
    using E = ServerEvents;
    _server.on(E::GROUP_CHAT_JOINED, [this](const Json& answer) { groupChatJoined(answer); });
    _server.on(E::GROUP_CHAT_HISTORY, [this](const Json& page) { groupChatHistory(page); });
    _server.on(E::GROUP_CHAT_MESSAGE, [this](const Json& message) { groupChatMessage(message); });
    _server.on(E::ERROR, [this](const Json& error) {
        const auto call = pelk::readText(error, "call");
        if (call == ServerCalls::CALL::POST_GROUP_CHAT) hearRefused();
        // Who is no longer in the club would ask for ever.
        const bool isJoining = call == ServerCalls::CALL::JOIN_GROUP_CHAT && _clubId;
        if (isJoining && !memberships().isInClub(*_clubId)) close();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) {
        _chatId.reset();
        if (_clubId) join();
    });
}

void ClubChat::joinGroupChat(const std::string& clubId) {
    if (_clubId != clubId) {
        close();
        _clubId = clubId;
        _conversation.setElements({});
    }
    join();
}

void ClubChat::close() {
    if (_chatId) gameClient().leaveGroupChat(*_chatId);
    _joining.stop();
    _conversation.dropPage();
    _clubId.reset();
    _chatId.reset();
}

void ClubChat::join() {
    gameClient().joinGroupChat(*_clubId);
    _joining =
        quarlo::GameLoop(Conversation::patience, [this](double) { gameClient().joinGroupChat(*_clubId); });
}

void ClubChat::groupChatJoined(const Json& answer) {
    const std::string chatId = answer["chatid"].get<std::string>();
    if (!_clubId) return gameClient().leaveGroupChat(chatId);  // the player has closed it meanwhile
    if (!_joining.isBusy() || answer["clubid"].get<std::string>() != *_clubId) return;
    _joining.stop();
    const std::vector<Sent> doubtful = std::exchange(_chatId, chatId) ? std::vector<Sent>() : findLastWords();
    const ChatPage page = readPage(answer["messages"]);
    _conversation.setElements(page);
    giveBackMissing(doubtful, page, GameClient::MESSAGE_COUNT_TO_GET);
    if (page.isBlank()) requestHistory();
}

std::vector<Talk::Sent> ClubChat::findLastWords() const {
    std::vector<Sent> last;
    for (const ChatMessage& message : _conversation.getMessages()) {
        const bool isOwn = message.isTimedHere && message.userId == credentials().getUserId();
        if (isOwn) last.insert(last.begin(), {message.text, message.time});
    }
    return last;
}

void ClubChat::groupChatMessage(const Json& message) {
    if (!_chatId) return;
    for (ChatMessage& said : readPage(Json::array({message})).messages) _conversation.hear(std::move(said));
}

void ClubChat::groupChatHistory(const Json& page) {
    if (!_chatId) return;
    const ChatPage older = readPage(page["messages"]);
    _conversation.extend(older);
    if (older.isBlank()) requestHistory();
}

void ClubChat::requestHistory() {
    const auto before = _chatId ? _conversation.turnPage() : std::nullopt;
    if (before) gameClient().getGroupChatHistory(*_chatId, *before);
}

bool ClubChat::canSend() const { return _chatId && gameClient().isLoggedIn(); }

void ClubChat::send(const std::string& text) {
    gameClient().postGroupChat(*_chatId, text);
    _conversation.addMessage({.userId = credentials().getUserId(),
                              .text = text,
                              .time = gameClock().getTime(),
                              .isTimedHere = true});
}

void ClubChat::hearRefused() {
    if (const auto refused = _conversation.takeBack(credentials().getUserId())) giveBack(refused->text);
}

}  // namespace vandrel
