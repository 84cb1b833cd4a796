#include "vandrel/game/friends/Outbox.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "pelk/files/digest.h"
#include "quarlo/base/textOf.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/friends/Inbox.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerCalls.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/save/SyncController.h"

#include <algorithm>
#include <array>
#include <utility>

namespace vandrel {
namespace {

double now() { return pelk::platform().clock.deviceTime(); }

/// However often the note were sent, the server would refuse it.
bool isForEver(const std::string& refusal) {
    constexpr std::array lasting{"NoPlayer", "NoFriend", "InvalidData"};
    return pelk::contains(lasting, refusal);
}

}  // namespace

using pelk::Json;

Outbox::Outbox() {
    using E = ServerEvents;
    _server.on(E::NOTIFICATION_POSTED, [this](const Json&) { hearAnswer(); });
    _server.on(E::ERROR, [this](const Json& error) {
        if (pelk::readText(error, "call") != ServerCalls::CALL::POST_NOTIFICATION) return;
        if (isForEver(pelk::readText(error, "type").value_or(""))) return hearAnswer();
        tryLater();
    });
    _server.on(E::LOGGEDIN, [this](const Json&) {
        _isSending = false;
        for (Letter& letter : _letters) letter.waitsUntil = 0;
        if (!isEmpty()) sendAfterSave();
    });
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP});
}

void Outbox::post(std::string type, std::string receiverId, Json content) {
    constexpr std::size_t most = 50;
    setMark(content, pelk::toMD5(credentials().getUserId() + receiverId + type +
                                 quarlo::textOf(gameClock().getTime())));
    _letters.push_back({.type = std::move(type),
                        .receiverId = std::move(receiverId),
                        .content = std::move(content),
                        .number = ++_written});
    // The oldest gives way, unless it is being sent.
    if (_letters.size() > most) _letters.erase(_letters.begin() + (_isSending ? 1 : 0));
    sendAfterSave();
}

/// Should the game be killed before the save, neither the cause of the note nor the note has happened.
void Outbox::sendAfterSave() {
    getSyncController().afterSave([this, written = _written] {
        _saved = std::max(_saved, written);
        send();
    });
    quarlo::events().fire(WorthSaving());
}

void Outbox::send() {
    if (_isSending || !gameClient().isLoggedIn()) return;
    const auto isDue = [this](const Letter& letter) {
        return letter.number <= _saved && letter.waitsUntil <= now();
    };
    const auto next = std::ranges::find_if(_letters, isDue);
    if (next == _letters.end()) return waitForNext();
    _isSending = true;
    std::rotate(_letters.begin(), next, std::next(next));
    const Letter& letter = _letters.front();
    gameClient().postNotification(letter.type, letter.receiverId, letter.content);
}

void Outbox::waitForNext() {
    const auto next = std::ranges::min_element(_letters, {}, &Letter::waitsUntil);
    if (next != _letters.end() && next->waitsUntil > now())
        _retry = pelk::performAfterDelay(next->waitsUntil - now(), [this] { send(); });
}

void Outbox::hearAnswer() {
    if (!std::exchange(_isSending, false)) return;
    _letters.pop_front();
    sendAfterSave();
}

/// The server stumbled, or the receiver has too many notes just now: others needn't wait for that one.
void Outbox::tryLater() {
    if (!std::exchange(_isSending, false)) return;
    Letter& refused = _letters.front();
    refused.waitsUntil = now() + refused.pause.take();
    send();
}

void Outbox::handleEvent(const quarlo::Event& /*event*/) {
    if (isEmpty() || isGuesting()) return;
    // The frame in which a city opens has enough to do.
    _retry = pelk::performAfterDelay(0, [this] { sendAfterSave(); });
}

// In the save

void Outbox::forget() {
    _letters.clear();
    _isSending = false;
    _retry.stop();
}

Json Outbox::serialize() const {
    Json letters = Json::array();
    for (const Letter& letter : _letters)
        letters.push_back(
            {{"type", letter.type}, {"friend", letter.receiverId}, {"content", letter.content}});
    return {{"gifts", std::move(letters)}};
}

void Outbox::deserialize(const quarlo::SavedRecord& record) {
    forget();
    for (const quarlo::SavedRecord& saved : record.list("gifts")) {
        Letter letter{.type = Note::Types::LaunchedFriendParade};
        saved.read("type", letter.type);
        if (saved.read("friend", letter.receiverId) && saved.read("content", letter.content))
            _letters.push_back(std::move(letter));
    }
}

}  // namespace vandrel
