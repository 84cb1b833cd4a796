#include "vandrel/game/clubs/ClubChat.h"

#include "quarlo/base/strings.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"

#include <set>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

/// Also asks who the writers are, so that their names and faces can stand beside what they say.
std::vector<ChatMessage> readPage(const Json& messages) {
    std::vector<ChatMessage> page;
    std::set<std::string> senders;
    for (const Json& message : messages) {
        page.push_back(readChatMessage(message, "userid"));
        senders.insert(page.back().userId);
    }
    clubs().meet(std::move(senders));
    return page;
}

}  // namespace

ClubChat::ClubChat() {
    using E = ServerEvents;
    _server.on(E::GROUP_CHAT_JOINED, [this](const Json& answer) { hearJoined(answer); });
    _server.on(E::GROUP_CHAT_HISTORY, [this](const Json& page) { hearHistory(page); });
    _server.on(E::GROUP_CHAT_MESSAGE, [this](const Json& message) { hearMessage(message); });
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
    join();
}

void ClubChat::close() {
    if (_chatId) gameClient().leaveGroupChat(*_chatId);
    _joining.stop();
    _clubId.reset();
    _chatId.reset();
}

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
    _conversation.begin(readPage(answer["messages"]));
}

void ClubChat::hearMessage(const Json& message) {
    if (!_chatId) return;
    _conversation.add(std::move(readPage(Json::array({message})).front()));
}

void ClubChat::hearHistory(const Json& page) {
    if (_chatId) _conversation.extend(readPage(page["messages"]));
}

void ClubChat::requestHistory() {
    const auto before = _chatId ? _conversation.turnPage() : std::nullopt;
    if (before) gameClient().getGroupChatHistory(*_chatId, *before);
}

bool ClubChat::say(const std::string& text) {
    if (quarlo::trim(text).empty()) return true;
    if (!_chatId || !gameClient().isLoggedIn()) return false;
    gameClient().postGroupChat(*_chatId, text);
    _conversation.add({.userId = credentials().getUserId(), .text = text, .time = gameClock().getTime()});
    return true;
}

}  // namespace vandrel
